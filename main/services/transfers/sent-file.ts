import { z } from "zod";
import { parseIpcPayload } from "../failure";

export interface FileToSend {
  filename: string;
  /** As the page declared it. */
  mimeType: string;
  /** The bytes themselves, or the path of the file that has them. */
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

/** The four arguments that the bridge makes of a file. */
export const readSentFile = (args: readonly unknown[]): FileToSend => parseIpcPayload(sentFileSchema, args);
