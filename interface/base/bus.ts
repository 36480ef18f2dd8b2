type Listener = () => void;

/** Tells whoever listens that something happened. */
export function createBus() {
  const listeners = new Set<Listener>();
  return {
    subscribe(listener: Listener): () => void {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    notify() {
      // Who subscribes or leaves on the way changes nothing for this round.
      for (const listener of [...listeners]) {
        listener();
      }
    },
  };
}
