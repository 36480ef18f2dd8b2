/**
 * Some members of one of Electron's objects. What they answer for chaining (`on` answers the whole object) is left
 * open, since a part can't be the whole.
 */
export type Part<Whole, Member extends keyof Whole> = {
  [Name in Member]: Whole[Name] extends (...args: infer Args) => Whole ? (...args: Args) => unknown : Whole[Name];
};

/** Compiles only where Electron has every name of `Offered` in that process. */
export type OnlyNamesOf<Process, Offered> = Record<Exclude<keyof Offered, keyof Process>, never>;
