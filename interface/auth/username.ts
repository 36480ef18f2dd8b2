import { extractCode } from "@shared/errors/read-error";

const timeTail = (length: number) => Date.now().toString(36).slice(-length);

/** The username of a new account. Users don't choose or see it here, so it only has to be valid. */
export function emailToUsername(email: string): string {
  const [local = ""] = email.split("@", 1);
  const name = local
    .replace(/[^A-Za-z0-9_]/g, "_")
    .replace(/_+/g, "_")
    .slice(0, 32)
    .replace(/^_|_$/g, "");
  return name.length >= 3 ? name : `user_${timeTail(6)}`;
}

/** Tries another name once if the first is taken. */
export async function registerWithUsernameRetry<Result>(
  register: (email: string, password: string, username: string) => Promise<Result>,
  email: string,
  password: string,
): Promise<Result> {
  const username = emailToUsername(email);
  try {
    return await register(email, password, username);
  } catch (failure) {
    if (extractCode(failure) !== "USERNAME_ALREADY_EXISTS") {
      throw failure;
    }
    return register(email, password, `${username.slice(0, 24)}_${timeTail(4)}`);
  }
}
