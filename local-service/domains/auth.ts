import { authApi } from "@shared/api/auth";
import {
  acceptToken,
  accounts,
  endSession,
  findByEmail,
  findToken,
  hashPassword,
  isPassword,
  issueToken,
  openSession,
  tokens,
} from "../accounts";
import { newId } from "../ids";
import { refuse } from "../refusal";
import { serve } from "../routes";

const MAIL_TOKEN_SECONDS = 86_400;

export const authRoutes = serve(authApi, {
  register({ service, body }) {
    const { password, ...profile } = body;
    if (findByEmail(service, profile.email)) {
      return refuse(409, "EMAIL_ALREADY_EXISTS");
    }
    const username = profile.username.toLowerCase();
    if (accounts.all(service).some(({ record }) => record.username.toLowerCase() === username)) {
      return refuse(409, "USERNAME_ALREADY_EXISTS");
    }
    const id = newId();
    accounts.insert(service, { owner: id, team: null }, { ...profile, id, passwordHash: hashPassword(password) });
    const token = issueToken(service, id, { kind: "mail", seconds: MAIL_TOKEN_SECONDS });
    service.mails.push({ to: profile.email, subject: "Verify your email address", token });
    return openSession(service, id);
  },

  login({ service, body }) {
    const account = findByEmail(service, body.email);
    if (!account || !isPassword(account, body.password)) {
      return refuse(401, "INVALID_CREDENTIALS");
    }
    return { status: "authenticated" as const, ...openSession(service, account.id) };
  },

  refresh({ service, body }) {
    const row = acceptToken(service, "refresh", body.refreshToken);
    tokens.remove(service, row);
    return openSession(service, row.owner, row.record.sessionId);
  },

  logout({ service, body }) {
    const row = findToken(service, "refresh", body.refreshToken);
    if (row) {
      endSession(service, row.record.sessionId);
    }
    return { message: "Signed out" };
  },

  me: ({ user }) => user,
});
