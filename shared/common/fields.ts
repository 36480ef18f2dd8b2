import { z } from "zod";

/** Lengths count UTF-16 units, as the service does: an emoji is two or more. */
function withLength(schema: z.ZodString, min: number, max: number) {
  return schema.check((payload) => {
    const { value: input, issues } = payload;
    if (input.length < min) {
      issues.push({ code: "too_small", origin: "string", minimum: min, inclusive: true, input });
    } else if (input.length > max) {
      issues.push({ code: "too_big", origin: "string", maximum: max, inclusive: true, input });
    }
  });
}

export const text = (min: number, max = Number.POSITIVE_INFINITY) => withLength(z.string(), min, max);

/** The trimmed text is what is measured and what is kept. */
export const trimmedText = (min: number, max: number) => withLength(z.string().trim(), min, max);

/** A UUID of any version. */
export const id = z.guid();
export const dateTime = z.iso.datetime();
export const email = z.email();
export const webAddress = z.url();
export const color = z.string().regex(/^#[0-9a-fA-F]{6}$/);
export const position = z.int().min(0);
export const tags = z.array(text(0, 32)).max(20);

export const username = text(3, 32).regex(/^[A-Za-z0-9_]*$/, {
  error: "Username may only contain letters, numbers, and underscores",
});
