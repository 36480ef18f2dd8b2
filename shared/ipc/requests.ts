import type { UserProfile } from "../account/profile";
import type { LoginRequest, RegisterRequest } from "../account/sign-in";
import type { Client } from "../api/operation";
import type { tasksApi } from "../api/tasks";
import type { AuthLoginResult, AuthSessionSnapshot } from "./session";

/** Requests that the main process answers itself; those of the service follow from the tables in `shared/api/`. */
export interface AppRequests {
  getVersion(): string;
  getVersionLabel(): string;
}

export interface WindowRequests {
  minimize(): void;
  /** Answers the new state. */
  toggleMaximize(): boolean;
  close(): void;
  isMaximized(): boolean;
}

export interface AuthRequests {
  register(payload: RegisterRequest): AuthLoginResult;
  login(payload: LoginRequest): AuthLoginResult;
  logout(): AuthSessionSnapshot;
  refresh(): AuthSessionSnapshot;
  me(): UserProfile;
  getSession(): AuthSessionSnapshot;
  hasRefreshToken(): boolean;
}

/** Everything the bridge may ask, by the first word of its channel: "tasks:create" is `create` of `tasks`. */
export interface Requests {
  app: AppRequests;
  window: WindowRequests;
  auth: AuthRequests;
  tasks: Client<typeof tasksApi>;
}

export type RequestGroup = keyof Requests;

/** A group of requests as seen from the other process. */
export type Remote<Group> = {
  readonly [Name in keyof Group]: Group[Name] extends (...args: infer Args) => infer Answer
    ? (...args: Args) => Promise<Awaited<Answer>>
    : never;
};
