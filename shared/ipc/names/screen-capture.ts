import type { NamesOf } from "../requests";

export const screenCaptureNames: NamesOf<"screenCapture"> = { listSources: true, setPendingSource: true };
