import type { ApprovalRequest } from "@shared/company/approvals";
import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import { RelativeTime } from "../../kit/dates/relative-time";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import { type ApprovalChainStep, buildApprovalChain } from "./model";
import "./chain.css";

const STEP_LOOKS: Readonly<Record<ApprovalChainStep["state"], { icon: RdIconName; verb: string }>> = {
  approved: { icon: "check", verb: msg("approved") },
  rejected: { icon: "x", verb: msg("rejected") },
  waiting: { icon: "clock", verb: msg("waiting") },
  next: { icon: "user", verb: msg("next") },
  skipped: { icon: "minus", verb: msg("no decision") },
};

export function ApprovalChain({ request, nameFor }: { request: ApprovalRequest; nameFor: (userId: string) => string }) {
  const { t } = useTranslation();
  return (
    <ol className="chain">
      {buildApprovalChain(request).map(({ userId, state, decision }, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same person may be in the chain twice
        <li key={position} data-state={state}>
          <span className="chain__mark">
            <RdIcon name={STEP_LOOKS[state].icon} size="sm" />
          </span>
          <div>
            <p>
              <b>{nameFor(userId)}</b> {t(STEP_LOOKS[state].verb)}
            </p>
            {decision && (
              <small>
                <RelativeTime iso={decision.decidedAt} />
                {decision.comment && ` · “${decision.comment}”`}
              </small>
            )}
          </div>
        </li>
      ))}
    </ol>
  );
}
