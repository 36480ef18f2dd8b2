import type { Net } from "electron";
import type { Part } from "./part";

let online = true;

export const net = { isOnline: () => online };
net satisfies Part<Net, "isOnline">;

export function noteOnline(next: boolean): void {
  online = next;
}
