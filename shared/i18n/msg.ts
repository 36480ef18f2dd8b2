/** Marks an English text for the catalogs. It is translated where it is shown. */
export const msg = <Text extends string>(text: Text): Text => text;
