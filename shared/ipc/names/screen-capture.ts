import type { NamesOf } from "../requests";

export const screenCaptureNames: NamesOf<"screenCapture"> = { listSources: "main", setPendingSource: "main" };
