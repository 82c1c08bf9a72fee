/*
 * Makes services on demand and destroys them in reverse. Each registration gets a place in
 * `services_`, and `faces_` maps a type to the places that offer it. `Find` and `FindAll` go
 * through `Made`, which runs the maker on first use; the maker may ask the container for further
 * services, so these calls nest, and `chain_` holds the names of those in progress.
 */
#include "engine/base/container.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/type_name.h"

namespace engine {

Container::~Container() {
    lists_.clear();
    while (!order_made_.empty()) {
        Service* const last = order_made_.back();
        // Taken off before its object dies, so that a service made during that destruction is
        // appended and destroyed next.
        order_made_.pop_back();
        last->object = nullptr;
    }
}

void Container::Build() {
    // The list is emptied first, so a second `Build` doesn't repeat the calls, and one added
    // meanwhile doesn't disturb the loop.
    for (const auto& call : std::exchange(when_built_, {})) call(*this);
}

std::function<std::shared_ptr<void>(Container&)> Container::Maker(void* (*make)(Container&), void (*end)(void*)) {
    return [make, end](Container& container) { return std::shared_ptr<void>(make(container), end); };
}

std::size_t Container::AddService(const std::type_info& type, std::function<std::shared_ptr<void>(Container&)> make) {
    services_.push_back(std::make_unique<Service>(Service{NameOf(type), std::move(make), nullptr, false}));
    return services_.size() - 1;
}

void Container::AddUnder(const std::type_info& type, std::size_t place, void* (*cast)(void*)) {
    // `GetAll` enters its type in `lists_` before it collects, so this also throws while the list
    // is being filled.
    if (lists_.contains(type)) throw StateError("too late for another " + NameOf(type) + ": somebody has them all");
    std::vector<Face>& faces = faces_[type];
    if (std::ranges::find(faces, place, &Face::place) == faces.end()) faces.push_back({place, cast});
}

// One service in the chain of those being made right now.
class Container::Link {
public:
    // The name is added before the check, so the error shows the whole circle, such as "A -> B ->
    // A". A constructor that throws gets no destructor call, hence the `pop_back` here; the outer
    // link resets the flag.
    Link(Container& container, Service& service) : container_(container), service_(service) {
        container.chain_.push_back(service.name);
        if (!std::exchange(service.is_being_made, true)) return;
        const std::string chain = Joined(container.chain_, " -> ");
        container.chain_.pop_back();
        throw StateError("a service needs itself: " + chain);
    }
    ~Link() {
        service_.is_being_made = false;
        container_.chain_.pop_back();
    }

private:
    Container& container_;
    Service& service_;
};

void* Container::Made(const Face& face) {
    Service& service = *services_[face.place];
    if (!service.object) {
        const Link link(*this, service);
        service.object = service.make(*this);
        // Added once it is complete, so what it asked for while being made stands before it and
        // outlives it. If the maker throws, nothing is recorded and the next request tries again.
        order_made_.push_back(&service);
    }
    // A base class may lie at another address than the object itself, so each face brings its own
    // cast.
    return face.cast(service.object.get());
}

void* Container::Find(const std::type_info& type, Missing missing) {
    const auto found = faces_.find(type);
    if (found != faces_.end()) {
        const Face& last = found->second.back();
        const Service& service = *services_[last.place];
        if (found->second.size() > 1 && !service.object)
            Log("base.Container", "there are several " + NameOf(type) + ", the last one is used: " + service.name);
        return Made(last);
    }
    if (missing == Missing::Null) return nullptr;
    std::string text = "nobody registered " + NameOf(type);
    if (!chain_.empty()) text += ", needed by " + Joined(chain_, " -> ");
    throw StateError(text);
}

std::vector<void*> Container::FindAll(const std::type_info& type) {
    std::vector<void*> all;
    const auto found = faces_.find(type);
    if (found == faces_.end()) return all;
    const std::vector<Face> faces = found->second;
    for (const Face& face : faces) all.push_back(Made(face));
    return all;
}

} // namespace engine
