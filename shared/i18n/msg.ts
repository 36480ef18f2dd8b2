/** Marks an English text so that it is added to the catalogs. It is translated with `t` where it is shown. */
export const msg = <Text extends string>(text: Text): Text => text;

/** Marks a text on the screen that stays English in every language. */
export const english = <Text extends string>(text: Text): Text => text;
