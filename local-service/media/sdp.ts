const AUDIO_LEVEL = "urn:ietf:params:rtp-hdrext:ssrc-audio-level";
const KEPT_EXTENSIONS = new RegExp(`${AUDIO_LEVEL}|abs-send-time|sdes:mid`);
const KEPT_CODEC = /^a=rtpmap:(\d+) (?:opus|VP8)\//im;
const DROPPED_LINE = /transport-cc|^a=ssrc-group|^a=candidate|^a=end-of-candidates/;

/** A section of an offer in which the client sends a track. */
export interface SentSection {
  mid: string;
  /** The client's id of the track. */
  cid: string;
  audioLevelId: number | undefined;
}

const sectionsOf = (sdp: string) => sdp.split(/^(?=m=)/m);
const valueIn = (section: string, pattern: RegExp) => pattern.exec(section)?.[1];
const midOf = (section: string) => valueIn(section, /^a=mid:(\S+)/m);

export const readSentSections = (offer: string): SentSection[] =>
  sectionsOf(offer).flatMap((section) => {
    const [mid, cid] = [midOf(section), valueIn(section, /^a=msid:\S+ (\S+)/m)];
    const levelId = valueIn(section, new RegExp(`^a=extmap:(\\d+) ${AUDIO_LEVEL}`, "m"));
    const isSending = /^a=send(only|recv)/m.test(section) && !/^m=\w+ 0 /.test(section);
    return mid && cid && isSending ? [{ mid, cid, audioLevelId: levelId ? Number(levelId) : undefined }] : [];
  });

/** Removes from an offer what the room can't forward unchanged, because the library agrees to everything. */
export const narrowOffer = (offer: string): string => sectionsOf(offer).map(narrowSection).join("");

function narrowSection(section: string): string {
  const codec = valueIn(section, KEPT_CODEC);
  const isKept = (line: string) => {
    const payloadType = valueIn(line, /^a=(?:rtpmap|fmtp|rtcp-fb):(\d+) /);
    const isOtherCodec = codec !== undefined && payloadType !== undefined && payloadType !== codec;
    return !isOtherCodec && !DROPPED_LINE.test(line) && (!line.startsWith("a=extmap:") || KEPT_EXTENSIONS.test(line));
  };
  const narrowed = section.split("\r\n").filter(isKept).join("\r\n");
  return codec ? narrowed.replace(/^(m=\S+ \S+ \S+) [^\r]*/, `$1 ${codec}`) : narrowed;
}

/** The library still answers "recvonly" if nothing is sent any more, which the browser refuses. */
export const silenceUnsent = (answer: string, sent: readonly SentSection[]): string =>
  sectionsOf(answer)
    .map((section) =>
      sent.some(({ mid }) => mid === midOf(section)) ? section : section.replace(/^a=recvonly/m, "a=inactive"),
    )
    .join("");
