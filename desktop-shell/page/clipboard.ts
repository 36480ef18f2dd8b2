import type { Clipboard } from "electron";
import type { Part } from "../part";

export const clipboard = {
  readText: () => navigator.clipboard.readText(),
  writeText: (text: string) => navigator.clipboard.writeText(text),
};
clipboard satisfies Part<Clipboard, "readText" | "writeText">;
