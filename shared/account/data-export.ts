import { z } from "zod";
import { id, text } from "../common/fields";

export const exportPersonalDataFormatSchema = z.enum(["zip", "csv", "pdf"]);
export type ExportPersonalDataFormat = z.infer<typeof exportPersonalDataFormatSchema>;

export const exportPersonalDataOptionsSchema = z.object({
  format: exportPersonalDataFormatSchema.optional(),
  /** The file name that the save dialog suggests. */
  defaultFileName: text(1).optional(),
});
export type ExportPersonalDataOptions = z.infer<typeof exportPersonalDataOptionsSchema>;

/** An export that the service prepares in the background. */
export const exportJobRequestSchema = z.object({ format: exportPersonalDataFormatSchema.default("zip") });
export const exportJobResponseSchema = z.object({ status: z.literal("processing"), jobId: id });
