import type { ChannelMessage } from "@shared/teams/channel-messages";
import type { ComposerPendingDriveLink } from "../composer/pending";
import { indexAfter, type MessageList, timeOf } from "./message-list";

/** As far as the service's clock may be behind the device's. */
const CLOCK_TOLERANCE_MS = 300_000;

/** A message that is on its way, or has failed. */
export interface Unsent {
  /** Its row, with a "pending-" id. */
  message: ChannelMessage;
  /** For "Retry". */
  driveLinks: readonly ComposerPendingDriveLink[];
  /** The service's time of the message that was last when it was sent. */
  after: number;
  /** The newest messages of that moment, none of which can be this one. */
  known: MessageList;
  /** It waits for an earlier message, so the service can't have it yet. */
  isWaiting?: boolean;
  /** Once the service is known to have it. Its files may still be on their way. */
  storedId?: string;
  /** The user has copied its text. */
  isCopied?: boolean;
}

/** Whether something would be lost with it. What failed with files can't be sent again: only its text is left to save. */
export const isWorthKeeping = ({ message, isCopied }: Unsent): boolean =>
  message.deliveryStatus !== "failed" || message.attachments.length === 0 || (message.text !== "" && !isCopied);

export const saysTheSame = (
  one: Pick<ChannelMessage, "text" | "replyToMessageId">,
  other: Pick<ChannelMessage, "text" | "replyToMessageId">,
): boolean => one.text === other.text && one.replyToMessageId === other.replyToMessageId;

/** Whether a stored message is the one that was sent, although no answer has said so. */
export const isStoredCopy = (stored: ChannelMessage, { message, known }: Unsent): boolean =>
  stored.authorId === message.authorId &&
  saysTheSame(stored, message) &&
  timeOf(stored) > timeOf(message) - CLOCK_TOLERANCE_MS &&
  timeOf(stored) >= (known[0] ? timeOf(known[0]) : 0) &&
  !known.some(({ id }) => id === stored.id);

export function layUnsentOver(confirmed: MessageList, unsent: readonly Unsent[]): MessageList {
  let shown = confirmed;
  // From the last to the first, so that the places found in `confirmed` still hold.
  for (const { message, after, storedId } of unsent.toSorted((a, b) => a.after - b.after || 0).reverse()) {
    shown = storedId
      ? shown.map((stored) =>
          stored.id === storedId ? { ...stored, attachments: message.attachments, deliveryStatus: "pending" } : stored,
        )
      : shown.toSpliced(indexAfter(confirmed, after), 0, message);
  }
  return shown;
}
