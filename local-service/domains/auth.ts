/*
 * Handles accounts from registration to deletion: signing in, refreshing sessions, mailed links,
 * passwords, profiles and user search. Links for verifying an address or setting a password carry
 * a token that `mail` issues for one kind of use, and the handler that finishes the step accepts
 * only that kind. Signing in first passes `checkSignIn`, which keeps the count of wrong passwords
 * and the lock on the account, and then goes to `answerSignIn` for the second factor. Handlers
 * stop by calling `refuse`, so checks stand before the first change they protect.
 */
import { accountApi } from "@shared/api/auth";
import {
  type Account,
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
import { answerSignIn, mfaStateOf } from "../second-factor";
import type { Service } from "../state";
import { roleIn, setMembers } from "./team-people";
import { teams } from "./team-records";
import { deleteTeam } from "./teams";

const MAIL_TOKEN_SECONDS = 86_400;
const WRONG_PASSWORDS_ALLOWED = 5;
const LOCK_SECONDS = 60;

/**
 * Compares names without regard to case, so "Maja" and "maja" can't both exist. `ownId` leaves the
 * user's own account out; without it, changing only the capitals of one's name would be refused.
 */
function checkUsername(service: Service, username: string, ownId?: string): void {
  const taken = accounts
    .all(service)
    .some(({ record }) => record.id !== ownId && record.username.toLowerCase() === username.toLowerCase());
  if (taken) {
    refuse(409, "USERNAME_ALREADY_EXISTS");
  }
}

/**
 * The kind has to match the one passed to `acceptToken` later. "reset-password" serves both a
 * forgotten and a changed password, so `resetPassword` finishes both. The token is valid for
 * 86,400 seconds, which is one day.
 */
function mail(service: Service, { id, email }: Account, kind: "verify-email" | "reset-password", subject: string) {
  service.mails.push({ to: email, subject, token: issueToken(service, id, { kind, seconds: MAIL_TOKEN_SECONDS }) });
}

/** Signs the user out on all devices. */
function endAllSessions(service: Service, userId: string): void {
  for (const row of tokens.all(service).filter(({ owner }) => owner === userId)) {
    tokens.remove(service, row);
  }
}

/**
 * Returns the account if the password is right and refuses otherwise. The lock is checked before
 * the password, so during a lock even the right password is refused, and further attempts aren't
 * counted.
 */
function checkSignIn(service: Service, email: string, password: string): Account {
  const account = findByEmail(service, email);
  if (!account) {
    return refuse(401, "INVALID_CREDENTIALS");
  }
  const lockedFor = Date.parse(account.lockedUntil ?? "") - Date.now();
  if (lockedFor > 0) {
    // Rounded up, so that a client that waits this long doesn't come back too early: 59,200 ms
    // left gives 60 seconds.
    return refuse(429, "ACCOUNT_TEMPORARILY_LOCKED", { retryAfterSeconds: Math.ceil(lockedFor / 1000) });
  }
  if (isPassword(account, password)) {
    // Writes only if there are failed attempts to clear. The changed record is returned, so the
    // caller doesn't go on with the old count.
    return account.wrongPasswords > 0
      ? accounts.changeById(service, account.id, { wrongPasswords: 0, lockedUntil: null })
      : account;
  }
  // Attempts one to four only raise the count. The fifth sets a lock of 60 seconds and puts the
  // count back to 0, so after the lock the user has five attempts again.
  const wrongPasswords = account.wrongPasswords + 1;
  const isLast = wrongPasswords === WRONG_PASSWORDS_ALLOWED;
  accounts.changeById(service, account.id, {
    wrongPasswords: isLast ? 0 : wrongPasswords,
    lockedUntil: isLast ? new Date(Date.now() + LOCK_SECONDS * 1000).toISOString() : null,
  });
  const { linkedProviders } = account;
  return refuse(401, "INVALID_CREDENTIALS", linkedProviders.length > 0 ? { linkedProviders } : undefined);
}

export const authRoutes = serve(accountApi, {
  register({ service, body }) {
    const { password, ...profile } = body;
    const known = findByEmail(service, profile.email);
    if (known) {
      return refuse(409, "EMAIL_ALREADY_EXISTS", { linkedProviders: known.linkedProviders });
    }
    checkUsername(service, profile.username);
    const id = newId();
    const draft = { ...profile, id, passwordHash: hashPassword(password) };
    // The account is inserted while the arguments are evaluated, so it exists before the token is
    // issued for it.
    mail(
      service,
      accounts.insert(service, { owner: id, team: null }, draft),
      "verify-email",
      "Verify your email address",
    );
    return openSession(service, id);
  },

  login: ({ service, body }) =>
    answerSignIn(service, checkSignIn(service, body.email, body.password), body.trustedDeviceToken),

  refresh({ service, body }) {
    const row = acceptToken(service, "refresh", body.refreshToken);
    // A refresh token works once: it is removed before the next one is issued. The session id is
    // passed on, so the new tokens belong to the same session and `logout` can still end it.
    tokens.remove(service, row);
    return openSession(service, row.owner, row.record.sessionId);
  },

  logout({ service, body }) {
    // Uses `findToken` and not `acceptToken`, so that signing out also succeeds when the token is
    // no longer known.
    const row = findToken(service, "refresh", body.refreshToken);
    if (row) {
      endSession(service, row.record.sessionId);
    }
    return { message: "Signed out" };
  },

  me: ({ user }) => user,

  getAuthMethods: ({ service, user }) => ({
    hasPassword: user.passwordHash !== null,
    linkedProviders: user.linkedProviders,
    mfa: mfaStateOf(service, user),
  }),

  forgotPassword({ service, body }) {
    const account = findByEmail(service, body.email);
    if (account) {
      mail(service, account, "reset-password", "Reset your password");
    }
    // The answer is always the same, so that nobody can find out who has an account.
    return { message: "If an account exists for this address, a reset link is on its way." };
  },

  resetPassword({ service, body }) {
    const { owner } = acceptToken(service, "reset-password", body.token);
    // The token names only the owner, and the account may have been deleted since the link was
    // sent.
    const account = accounts.find(service, owner)?.record ?? refuse(400, "TOKEN_INVALID");
    if (isPassword(account, body.password)) {
      return refuse(400, "NEW_PASSWORD_SAME_AS_OLD");
    }
    // Clearing the count and the lock lets the user sign in with the new password at once, even if
    // wrong attempts had locked the account.
    accounts.changeById(service, owner, {
      passwordHash: hashPassword(body.password),
      toldPassword: null,
      passwordChangedAt: new Date().toISOString(),
      wrongPasswords: 0,
      lockedUntil: null,
    });
    // Anyone still signed in with the old password has to sign in again, including the user on
    // this device.
    endAllSessions(service, owner);
    return { message: "Your password has been changed." };
  },

  requestPasswordChange({ service, user, body }) {
    if (!isPassword(user, body.currentPassword)) {
      return refuse(401, "INVALID_CURRENT_PASSWORD");
    }
    mail(service, user, "reset-password", "Change your password");
    return { message: "We sent you a link to change your password." };
  },

  resendVerificationEmail({ service, user }) {
    if (user.emailVerifiedAt) {
      return refuse(409, "EMAIL_ALREADY_VERIFIED");
    }
    mail(service, user, "verify-email", "Verify your email address");
    return { message: "Verification email sent." };
  },

  verifyEmail({ service, body }) {
    const { owner } = acceptToken(service, "verify-email", body.token);
    if (accounts.find(service, owner)?.record.emailVerifiedAt) {
      return refuse(409, "EMAIL_ALREADY_VERIFIED");
    }
    accounts.changeById(service, owner, { emailVerifiedAt: new Date().toISOString() });
    return { message: "Your email is verified." };
  },

  requestEmailChange({ service, user }) {
    if (!user.passwordHash) {
      return refuse(403, "EMAIL_CHANGE_NOT_ALLOWED");
    }
    if (!user.emailVerifiedAt) {
      return refuse(403, "EMAIL_NOT_VERIFIED");
    }
    // The token isn't stored, because the link would lead to the web site, which isn't part of the local service.
    service.mails.push({ to: user.email, subject: "Change your email address", token: newId() });
    return { message: "We sent a link to your current address." };
  },

  updateProfile({ service, user, body }) {
    // An undefined name means that the request doesn't change it, so there is nothing to compare.
    if (body.username !== undefined) {
      checkUsername(service, body.username, user.id);
    }
    return accounts.changeById(service, user.id, body);
  },

  deleteAccount({ service, user, body }) {
    // Accounts without a password, such as those that sign in through a provider, skip both
    // checks. A missing password and a wrong one get different codes.
    if (user.passwordHash && !body.currentPassword) {
      return refuse(400, "ACCOUNT_DELETE_PASSWORD_REQUIRED");
    }
    if (user.passwordHash && !isPassword(user, body.currentPassword ?? "")) {
      return refuse(403, "ACCOUNT_DELETE_PASSWORD_INVALID");
    }
    // Top-level teams that the user owns are deleted as a whole. This comes before memberships are
    // removed, because `roleIn` could no longer find the owner afterwards.
    for (const { record: team } of teams.all(service)) {
      if (!team.parentTeamId && roleIn(service, team.id, user.id) === "owner") {
        deleteTeam(service, team, user.id);
      }
    }
    // Reads the teams again, so that the ones just deleted aren't written to. In the remaining
    // teams only the user's membership goes.
    for (const { record: team } of teams.all(service)) {
      if (team.members.some(({ userId }) => userId === user.id)) {
        setMembers(
          service,
          team,
          team.members.filter(({ userId }) => userId !== user.id),
        );
      }
    }
    // Tokens and the account go last, once no team refers to the user as a member.
    endAllSessions(service, user.id);
    const row = accounts.find(service, user.id);
    if (row) {
      accounts.remove(service, row);
    }
    return { message: "Account deleted" };
  },

  searchUsers({ service, query: { q, teamId, limit } }) {
    // A search with a team is for inviting people, so its members are left out.
    const members = new Set(teamId ? teams.find(service, teamId)?.record.members.map(({ userId }) => userId) : []);
    const text = q.toLowerCase();
    // Members are filtered out before the list is cut to `limit`, so they don't use up places in
    // the answer.
    const users = accounts
      .all(service)
      .map(({ record }) => record)
      .filter(({ id }) => !members.has(id))
      .filter((user) =>
        [user.username, user.displayName, user.email].some((name) => name?.toLowerCase().includes(text)),
      );
    return { users: users.slice(0, limit) };
  },
});
