import { z } from "zod";
import { parseIpcPayload } from "../failure";

export interface FileToSend {
  filename: string;
  /** The type that the page declared. */
  mimeType: string;
  /** The bytes, or the path of the file that contains them. */
  content: Uint8Array | string;
}

const sentFileSchema = z
  .tuple([z.instanceof(Uint8Array).nullable(), z.string(), z.string(), z.string().nullable()])
  .transform(([bytes, filename, mimeType, localPath], context): FileToSend => {
    const content = localPath || bytes;
    if (content === null) {
      context.addIssue("The file has neither bytes nor a place");
      return z.NEVER;
    }
    return { content, filename, mimeType };
  });

/** Reads the four arguments that the bridge sends for a file. */
export const readSentFile = (args: readonly unknown[]): FileToSend => parseIpcPayload(sentFileSchema, args);
