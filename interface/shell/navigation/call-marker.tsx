import { english } from "@shared/i18n/msg";
import { use } from "react";
import { useTranslation } from "../../base/i18n";
import { callChannelLabel } from "../../core/calls/channel-label";
import { CallSessionContext, useCallReturnHref } from "../../core/calls/session";
import { useGuardedNavigate } from "../../kit/dialog/unsaved-changes";
import "./sidebar.css";

/** A link to the running call. */
export function CallActiveMarker() {
  const { t } = useTranslation();
  const navigate = useGuardedNavigate();
  const href = useCallReturnHref();
  const label = `In call · #${callChannelLabel(use(CallSessionContext)?.channelName, "voice")}`;
  return (
    href && (
      <button
        type="button"
        className="nav-row sidebar__call"
        title={t("Return to call")}
        aria-label={english(`${label}. Return to call`)}
        onClick={() => navigate(href)}
      >
        <span className="unread-dot" />
        <span className="clip">{label}</span>
      </button>
    )
  );
}
