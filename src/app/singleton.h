#pragma once

// Gives a class one instance that is reached from anywhere.
template <class T>
class CXSingleton {
 public:
  CXSingleton() { ms_pSingleton = this; }
  virtual ~CXSingleton() { ms_pSingleton = nullptr; }
  CXSingleton(const CXSingleton&) = delete;
  CXSingleton& operator=(const CXSingleton&) = delete;

  // Null while there is none; nothing is made on demand.
  static T* GetInstPtr() { return static_cast<T*>(ms_pSingleton); }

 private:
  // Not a T yet while it is being made.
  static inline CXSingleton* ms_pSingleton = nullptr;
};

// Makes and deletes the single instances.
class CXPoweredBy {
 public:
  template <class T>
  static T* Create() {
    Release<T>();
    return new T;
  }

  template <class T>
  static void Release() {
    delete CXSingleton<T>::GetInstPtr();
  }
};
