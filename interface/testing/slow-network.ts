import { act } from "@testing-library/react";
import type { Mock } from "vitest";

/** Saved before a test replaces it. */
const realSetTimeout = setTimeout;

/** Runs `action` and waits until React has rendered the result. */
export const settle = (action: () => unknown = () => {}) =>
  act(async () => {
    action();
    await new Promise((resolve) => realSetTimeout(resolve));
  });

interface HeldRequest {
  /** The service processes the request but doesn't answer yet. */
  arrive: () => void;
  answer: () => Promise<void>;
  fail: (code?: string) => Promise<void>;
}

/** From now on, the test decides when the mock's calls are answered. `held(0)` is the first call. */
export function holdRequests<Args extends unknown[], Answer>(mock: Mock<(...args: Args) => Promise<Answer>>) {
  const serve = mock.getMockImplementation();
  const requests: HeldRequest[] = [];
  mock.mockClear();
  mock.mockImplementation(
    (...args) =>
      new Promise<Answer>((resolve, reject) => {
        let outcome: Promise<Answer> | undefined;
        const arrive = () => {
          outcome ??= serve?.(...args);
          outcome?.catch(() => {});
        };
        requests.push({
          arrive,
          answer: () =>
            settle(() => {
              arrive();
              outcome?.then(resolve, reject);
            }),
          fail: (code = "DATABASE_UNAVAILABLE") => settle(() => reject({ code, message: code })),
        });
      }),
  );
  return function held(index: number): HeldRequest {
    const request = requests[index];
    if (!request) {
      throw new Error(`Only ${requests.length} requests were made`);
    }
    return request;
  };
}
