import { crc32, deflateSync } from "node:zlib";

/** Draws a PNG image with four blue stripes. */
export function drawStripes(width: number, height: number): Uint8Array {
  const chunk = (type: string, data: Uint8Array) => {
    const body = Buffer.concat([Buffer.from(type), data]);
    return Buffer.concat([bigEndian(data.length), body, bigEndian(crc32(body))]);
  };
  const pixels = Array.from({ length: width }, (_, x) => Math.floor((4 * x) / width) * 36);
  const line = Buffer.from([0, ...pixels.flatMap((light) => [20 + light, 80 + light, 140 + light])]);
  return Buffer.concat([
    Buffer.from("89504e470d0a1a0a", "hex"),
    chunk("IHDR", Buffer.concat([bigEndian(width), bigEndian(height), Buffer.from([8, 2, 0, 0, 0])])),
    chunk("IDAT", deflateSync(Buffer.concat(Array.from({ length: height }, () => line)))),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

const bigEndian = (value: number) => Buffer.from(value.toString(16).padStart(8, "0"), "hex");
