import { HOUR_MS } from "@shared/common/durations";
import { isServerUnreachableError } from "@shared/errors/connectivity";
import type { InvitePreview } from "@shared/teams/invitations";
import { inviteUsesLabel, normalizeInviteCode } from "@shared/teams/invite-codes";
import { useCallback, useEffect, useState } from "react";
import { useNavigate, useSearchParams } from "react-router";
import { useRouteDocumentTitle } from "../../app/document-title";
import { AuthCard } from "../../auth/auth-card";
import { useAuth } from "../../auth/auth-context";
import { AuthPageLayout } from "../../auth/auth-page-layout";
import { resolveErrorMessage } from "../../base/error-messages";
import { t, useTranslation } from "../../base/i18n";
import { withProviders } from "../../base/provided";
import { useJustAppeared } from "../../base/use-just-appeared";
import { formatPrivacyLabel, formatTeamRoleLabel } from "../../core/teams/labels";
import { TeamsProvider } from "../../core/teams/teams-provider";
import { LifeContextProvider } from "../../data/life-context";
import { retryLater } from "../../data/retry-later";
import { SyncProvider } from "../../data/sync-provider";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";
import { TeamAvatar } from "../../kit/avatar";
import { BrandLogo } from "../../kit/brand-logo";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { FormAlert } from "../../kit/fields/form-alert";
import { SkeletonBlock, SkeletonRegion, SkeletonRow, SkeletonText } from "../../kit/states/skeleton";
import { buildInviteAuthLinks, clearPendingInviteCode, storePendingInviteCode } from "./pending-code";
import { inviteIsBlocked, loadInvitePreview, peekInvitePreview, resolveInviteBlockedError } from "./preview";
import { useAcceptInvite } from "./use-accept-invite";
import "./preview-card.css";

/** Guests can open an invitation too, so the page has its own providers. */
export default function InviteAcceptRoute() {
  const { t } = useTranslation();
  const [params] = useSearchParams();
  const { isLoading, user } = useAuth();
  useRouteDocumentTitle(t("Team invite"));
  const code = normalizeInviteCode(params.get("code") ?? "");
  const [firstCode] = useState(code);
  // Wait until a saved session is restored, so that a signed-in user isn't shown the page for guests.
  return isLoading ? (
    <InviteAcceptPreviewSkeleton />
  ) : (
    withProviders(
      [LifeContextProvider, SyncProvider, TeamsProvider],
      <InviteAcceptPage key={`${code} ${user?.id}`} code={code} replacesAnother={code !== firstCode} />,
    )
  );
}

function InviteAcceptPage({ code, replacesAnother }: { code: string; replacesAnother: boolean }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { isAuthenticated } = useAuth();
  const { preview, loadError } = useInvitePreviewLoad(code, isAuthenticated);
  const { busy, error: answerError, accept, decline } = useAcceptInvite({ replace: true });
  const isNew = useJustAppeared(preview && replacesAnother ? code : null);
  const error = answerError ?? loadError ?? resolveInviteBlockedError(preview)?.message;

  function leave() {
    clearPendingInviteCode();
    void navigate(isAuthenticated ? "/home" : "/login", { replace: true });
  }

  async function declineInvitation() {
    clearPendingInviteCode();
    if (await decline(code)) {
      leave();
    }
  }

  if (!preview && !error) {
    return <InviteAcceptPreviewSkeleton />;
  }
  const subtitle = isAuthenticated
    ? t("You’ve been invited to collaborate with this team on Tarnivex.")
    : t("You’ve been invited to collaborate with this team. Sign in or create an account to join.");
  return (
    <AuthCard
      title={preview ? t("Join {{teamName}}", { teamName: preview.teamName }) : t("Join a team")}
      subtitle={preview && subtitle}
    >
      <FormAlert variant="error" message={error} />
      {preview && <InviteAcceptPreviewCard preview={preview} />}
      <div className="invite-actions">
        {isAuthenticated ? (
          <Button
            variant="primary"
            size="lg"
            block
            disabled={busy !== null || isNew || Boolean(error)}
            loading={busy?.action === "accept"}
            loadingLabel={t("Joining team…")}
            onClick={() => void accept(code)}
          >
            {t("Accept invitation")}
          </Button>
        ) : (
          <InviteAcceptGuestActions code={code} />
        )}
        {isAuthenticated && preview && !inviteIsBlocked(preview) && (
          <Button
            variant="ghost"
            block
            disabled={busy !== null}
            loading={busy?.action === "decline"}
            loadingLabel={t("Declining…")}
            onClick={() => void declineInvitation()}
          >
            {t("Decline invitation")}
          </Button>
        )}
        <Button variant="ghost" size="sm" disabled={busy !== null} onClick={leave}>
          {isAuthenticated ? t("Back to home") : t("Cancel")}
        </Button>
      </div>
    </AuthCard>
  );
}

/** Neither value is set while loading. For another code, the page is mounted anew. */
function useInvitePreviewLoad(code: string, isAuthenticated: boolean): { preview?: InvitePreview; loadError?: string } {
  const [outcome, setOutcome] = useState<{ preview?: InvitePreview; loadError?: string }>(() =>
    code ? { preview: peekInvitePreview(code) } : { loadError: t("Invalid invitation code.") },
  );
  const load = useCallback(() => {
    if (code) {
      loadInvitePreview(code).then(
        (preview) => setOutcome({ preview }),
        (failure) => {
          setOutcome({ loadError: resolveErrorMessage(failure, "Invitation not found or no longer valid") });
          if (isServerUnreachableError(failure)) {
            retryLater();
          }
        },
      );
    }
  }, [code]);
  useEffect(load, [load]);
  useSessionRecoveryRefresh(load, outcome.loadError !== undefined);
  useEffect(() => {
    if (code && !isAuthenticated) {
      storePendingInviteCode(code);
    }
  }, [code, isAuthenticated]);
  return outcome;
}

function InviteAcceptGuestActions({ code }: { code: string }) {
  const { t } = useTranslation();
  const { loginHref, signupHref } = buildInviteAuthLinks(code);
  return (
    <>
      <ButtonLink variant="primary" className="ui-btn--lg ui-btn--block" to={signupHref}>
        {t("Create account to accept")}
      </ButtonLink>
      <ButtonLink className="ui-btn--lg ui-btn--block" to={loginHref}>
        {t("Sign in to accept")}
      </ButtonLink>
    </>
  );
}

function InviteAcceptPreviewCard({ preview }: { preview: InvitePreview }) {
  const { t } = useTranslation();
  const { teamName, teamPrivacy, role, expiresAt, isExpired, maxUses, useCount } = preview;
  const uses = inviteUsesLabel(maxUses, useCount);
  return (
    <div className="invite-card">
      <div className="invite-card__team">
        <TeamAvatar id={teamName} name={teamName} size="md" />
        <div>
          <p className="invite-card__name clip">{teamName}</p>
          <p className="invite-card__fact">{t("Workspace team")}</p>
        </div>
      </div>
      <dl className="invite-card__properties">
        <dt>{t("Visibility")}</dt>
        <dd>{formatPrivacyLabel(teamPrivacy)}</dd>
        <dt>{t("Your role")}</dt>
        <dd>{formatTeamRoleLabel(role)}</dd>
        <dt>{t("Valid until")}</dt>
        <dd className={isExpired ? "is-over" : undefined}>{formatInviteExpiry(expiresAt)}</dd>
        {uses && (
          <>
            <dt>{t("Uses")}</dt>
            <dd>{uses}</dd>
          </>
        )}
      </dl>
    </div>
  );
}

export function formatInviteExpiry(expiresAt: string, now = Date.now()): string {
  const hours = Math.ceil((Date.parse(expiresAt) - now) / HOUR_MS);
  if (hours <= 0) {
    return t("This invitation has expired");
  }
  if (hours >= 24) {
    return t("Expires within 1 day");
  }
  return hours === 1 ? t("Expires in 1 hour") : t("Expires in {{count}} hours", { count: hours });
}

function InviteAcceptPreviewSkeleton() {
  const { t } = useTranslation();
  return (
    <AuthPageLayout>
      <div className="auth__card">
        <BrandLogo />
        <SkeletonRegion label={t("Loading invitation")}>
          <div className="auth__content">
            <SkeletonText width="70%" />
            <SkeletonText width="90%" />
            <SkeletonRow>
              <SkeletonBlock width={36} height={36} />
              <SkeletonText width="50%" />
            </SkeletonRow>
            <SkeletonText width="80%" />
            <SkeletonText width="60%" />
          </div>
        </SkeletonRegion>
      </div>
    </AuthPageLayout>
  );
}
