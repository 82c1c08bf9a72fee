# Takes the code out of a guide. Tests are chosen by the folder that they lie in, so these say where they belong.
BEGIN { print "#line 1 \"tests/game/composition/architecture.md\"" }
/^```/ { inside = ($0 == "```cpp"); print ""; next }
{ print inside ? $0 : "" }
