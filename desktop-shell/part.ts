/**
 * Some members of an Electron object. The results of chained methods such as `on` aren't checked, because the part
 * isn't the whole object.
 */
export type Part<Whole, Member extends keyof Whole> = {
  [Name in Member]: Whole[Name] extends (...args: infer Args) => Whole ? (...args: Args) => unknown : Whole[Name];
};

/** A compile error if `Offered` has names that Electron doesn't have in that process. */
export type OnlyNamesOf<Process, Offered> = Record<Exclude<keyof Offered, keyof Process>, never>;
