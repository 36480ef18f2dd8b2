import { GlobalTaskComposeHost } from "../../tasks/form/store-task-form";
import { PendingInviteRedirect } from "../routes/pending-invite-redirect";

/** What exists once in the window and serves every page. */
export const WindowHosts = () => (
  <>
    <PendingInviteRedirect />
    <GlobalTaskComposeHost />
  </>
);
