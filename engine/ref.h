// Handles to objects that may end before the code that names them.
#pragma once

#include <cstddef>
#include <stdexcept>
#include <utility>

namespace engine {

// Thrown when code uses a handle that never named anything. The dispatcher turns it into an error event.
struct MissingObject : std::logic_error {
  MissingObject() : std::logic_error("an object that does not exist was used") {}
};

// Base of everything that a Ref can name. The memory stays as long as any Ref names it; whether the object
// still takes part in the game is told by `isAlive`.
class Counted {
 public:
  Counted() = default;
  Counted(const Counted&) = delete;
  Counted& operator=(const Counted&) = delete;
  virtual ~Counted() = default;

  virtual bool isAlive() const { return true; }

 private:
  template <class T>
  friend class Ref;
  int references_ = 0;
};

// A counted handle. It is false when it is empty or when its object has been removed or has ended; calling
// a removed object is harmless, calling through an empty handle throws MissingObject.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  explicit Ref(T* object) : object_(object) { take(); }
  Ref(const Ref& other) : object_(other.object_) { take(); }
  Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : object_(other.get()) { take(); }
  ~Ref() { drop(); }

  Ref& operator=(Ref other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }

  T* operator->() const {
    if (!object_) throw MissingObject();
    return object_;
  }
  T& operator*() const { return *operator->(); }
  T* get() const { return object_; }
  explicit operator bool() const { return object_ && object_->isAlive(); }
  bool isSet() const { return object_; }  // also when its object has been removed

  template <class U>
  Ref<U> as() const {
    return Ref<U>(dynamic_cast<U*>(object_));
  }

  template <class U>
  bool operator==(const Ref<U>& other) const {
    return object_ == other.get();
  }

 private:
  void take() {
    if (object_) ++static_cast<Counted*>(object_)->references_;
  }
  void drop() {
    T* object = std::exchange(object_, nullptr);
    if (object && --static_cast<Counted*>(object)->references_ == 0) destroy(object);
  }
  // Apart, or the compiler takes the count of another handle for a use of what it thinks deleted.
  [[gnu::noinline]] static void destroy(T* object) { delete object; }

  T* object_ = nullptr;
};

template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
  return Ref<T>(new T(std::forward<Arguments>(arguments)...));
}

}  // namespace engine
