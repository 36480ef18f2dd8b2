/**
 * Marks an English text so that it is added to the catalogs. It is translated with `t` where it is shown. There, `t`
 * needs the same context.
 */
export const msg = <Text extends string>(text: Text, _options?: { context: string }): Text => text;

/** Marks a text on the screen that stays English in every language. */
export const english = <Text extends string>(text: Text): Text => text;
