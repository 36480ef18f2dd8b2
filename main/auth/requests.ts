import { loginRequestSchema, registerRequestSchema } from "@shared/account/sign-in";
import { parseIpcPayload } from "../services/failure";
import { handleAuthIpc, handleRequests } from "../services/handle";
import type { AuthSessionManager } from "./session";
import { login, register } from "./sign-in";
import { logout } from "./sign-out";

export function registerAuthHandlers(session: AuthSessionManager): void {
  handleRequests("auth", {
    register: (payload) => handleAuthIpc(() => register(session, parseIpcPayload(registerRequestSchema, payload))),
    login: (payload) => handleAuthIpc(() => login(session, parseIpcPayload(loginRequestSchema, payload))),
    logout: () => handleAuthIpc(() => logout(session)),
    refresh: () => handleAuthIpc(() => session.refresh()),
    me: () => handleAuthIpc(() => session.me()),
    // What this device knows itself is told during a back-off too.
    getSession: () => session.getSession(),
    hasRefreshToken: () => session.hasStoredRefreshToken(),
  });
}
