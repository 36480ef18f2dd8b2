import { crc32, deflateSync } from "node:zlib";

/** `type` is the number of bits and the kind of colours, as in the file format. Each line begins with a zero. */
export function encodePng(width: number, height: number, type: readonly [number, number], lines: Uint8Array) {
  const chunk = (type: string, data: Uint8Array) => {
    const body = Buffer.concat([Buffer.from(type), data]);
    return Buffer.concat([bigEndian(data.length), body, bigEndian(crc32(body))]);
  };
  return Buffer.concat([
    Buffer.from("89504e470d0a1a0a", "hex"),
    chunk("IHDR", Buffer.concat([bigEndian(width), bigEndian(height), Buffer.from([...type, 0, 0, 0])])),
    chunk("IDAT", deflateSync(lines)),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

/** Draws a PNG image with four blue stripes. */
export function drawStripes(width: number, height: number): Uint8Array {
  const pixels = Array.from({ length: width }, (_, x) => Math.floor((4 * x) / width) * 36);
  const line = Buffer.from([0, ...pixels.flatMap((light) => [20 + light, 80 + light, 140 + light])]);
  return encodePng(width, height, [8, 2], Buffer.concat(Array.from({ length: height }, () => line)));
}

const bigEndian = (value: number) => Buffer.from(value.toString(16).padStart(8, "0"), "hex");
