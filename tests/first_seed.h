#pragma once

// Where a random test begins: at SEED from the environment, else somewhere new each time. Continuous integration always
// begins at the same place, as no change should fail by a fault that was there before it.
unsigned FirstSeed();
