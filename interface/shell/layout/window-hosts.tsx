import { GlobalTaskComposeHost } from "../../tasks/form/store-task-form";
import { OAuthConsentHost } from "../hosts/consent/host";
import { NotificationChangedSync } from "../hosts/notification-changed-sync";
import { SlackAccountLinkHost } from "../hosts/slack-account-link";
import { WhatsNewHost } from "../hosts/whats-new/host";
import { PendingInviteRedirect } from "../routes/pending-invite-redirect";

/** What exists once in the window and serves every page. */
export const WindowHosts = () => (
  <>
    <PendingInviteRedirect />
    <NotificationChangedSync />
    <WhatsNewHost />
    <GlobalTaskComposeHost />
    <SlackAccountLinkHost />
    <OAuthConsentHost />
  </>
);
