import type { NamesOf } from "../requests";

export const windowNames: NamesOf<"window"> = {
  focus: "main",
  minimize: "main",
  toggleMaximize: "main",
  close: "main",
  answerClose: "main",
  isMaximized: "main",
};
