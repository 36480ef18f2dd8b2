import type { ErrorCode } from "@shared/errors/codes";
import type { InvitePreview } from "@shared/teams/invitations";
import { t } from "../../base/i18n";
import { createAccountCache, currentAccountSession } from "../../data/client-caches";
import { INVITE_PREVIEW_MAX_AGE_MS } from "../../data/stale-cache";

const invitePreviewCache = createAccountCache<InvitePreview>({
  staleMs: INVITE_PREVIEW_MAX_AGE_MS,
  maxAgeMs: INVITE_PREVIEW_MAX_AGE_MS,
});

export function peekInvitePreview(code: string): InvitePreview | undefined {
  const entry = invitePreviewCache.get(code);
  return invitePreviewCache.isFresh(entry) ? entry?.value : undefined;
}

/** Expects a normalised code. Works without signing in. */
export async function loadInvitePreview(code: string): Promise<InvitePreview> {
  const held = peekInvitePreview(code);
  if (held) {
    return held;
  }
  const begunIn = currentAccountSession();
  const preview = await window.teams.previewInvitation(code);
  if (begunIn === currentAccountSession()) {
    invitePreviewCache.set(code, preview);
  }
  return preview;
}

export const inviteIsBlocked = (preview: InvitePreview | undefined): boolean =>
  Boolean(preview && (preview.isExpired || preview.isExhausted));

/** The reason why an invitation can't be accepted, or null. */
export function resolveInviteBlockedError(
  preview: InvitePreview | undefined,
): { code: ErrorCode; message: string } | undefined {
  if (preview?.isExhausted) {
    return { code: "INVITE_EXHAUSTED", message: t("This invite code has reached its use limit.") };
  }
  return preview?.isExpired ? { code: "INVITE_EXPIRED", message: t("This invitation has expired.") } : undefined;
}
