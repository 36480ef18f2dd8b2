import "@shared/api/operation";

declare module "@shared/api/operation" {
  interface Readers {
    tests: true;
  }
}
