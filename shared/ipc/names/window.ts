import type { NamesOf } from "../requests";

export const windowNames: NamesOf<"window"> = { minimize: true, toggleMaximize: true, close: true, isMaximized: true };
