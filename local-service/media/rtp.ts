const RTP_HEADER_BYTES = 12;
const ONE_BYTE_EXTENSIONS = 0xbede;
const PAYLOAD_FEEDBACK = 206;
/** The types of feedback with which a viewer asks for a keyframe: picture loss indication and full intra request. */
const KEYFRAME_FORMATS = [1, 4];

/** RTCP packets arrive on the same port. They are recognised by their second byte. */
export const isRtp = (packet: Buffer): boolean =>
  packet.length >= RTP_HEADER_BYTES && (packet.readUInt8(1) < 192 || packet.readUInt8(1) > 223);

/** Copies a packet with the source and payload type that a viewer expects. The marker bit is kept. */
export function readdress(packet: Buffer, ssrc: number, payloadType: number): Buffer {
  const copy = Buffer.from(packet);
  copy.writeUInt8((packet.readUInt8(1) & 0x80) | payloadType, 1);
  copy.writeUInt32BE(ssrc, 8);
  return copy;
}

/** Reads the audio level, from 0 to 1, from the header extension with this id. Without it, the level is 0. */
export function readAudioLevel(packet: Buffer, extensionId: number): number {
  const start = RTP_HEADER_BYTES + 4 * (packet.readUInt8(0) & 0x0f);
  if (
    !(packet.readUInt8(0) & 0x10) ||
    packet.length < start + 4 ||
    packet.readUInt16BE(start) !== ONE_BYTE_EXTENSIONS
  ) {
    return 0;
  }
  const end = Math.min(packet.length, start + 4 + 4 * packet.readUInt16BE(start + 2));
  for (let at = start + 4; at + 1 < end; ) {
    const head = packet.readUInt8(at);
    if (head >> 4 === extensionId) {
      const decibelsBelowFull = packet.readUInt8(at + 1) & 0x7f;
      return 10 ** (-decibelsBelowFull / 20);
    }
    at += head === 0 ? 1 : 2 + (head & 0x0f);
  }
  return 0;
}

export function asksForKeyframe(rtcp: Buffer): boolean {
  for (let at = 0; at + 4 <= rtcp.length; at += 4 + 4 * rtcp.readUInt16BE(at + 2)) {
    if (rtcp.readUInt8(at + 1) === PAYLOAD_FEEDBACK && KEYFRAME_FORMATS.includes(rtcp.readUInt8(at) & 0x1f)) {
      return true;
    }
  }
  return false;
}
