import { memo } from "react";
import { GlobalTaskComposeHost } from "../../tasks/form/store-task-form";
import { OAuthConsentHost } from "../hosts/consent/host";
import { NotificationChangedSync } from "../hosts/notification-changed-sync";
import { SlackAccountLinkHost } from "../hosts/slack-account-link";
import { WhatsNewHost } from "../hosts/whats-new/host";
import { PendingInviteRedirect } from "../routes/pending-invite-redirect";

/** Dialogs and listeners that exist once per window. */
export const WindowHosts = memo(() => (
  <>
    <PendingInviteRedirect />
    <NotificationChangedSync />
    <WhatsNewHost />
    <GlobalTaskComposeHost />
    <SlackAccountLinkHost />
    <OAuthConsentHost />
  </>
));
