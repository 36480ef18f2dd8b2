/**
 * Some members of one of Electron's objects. What they answer for chaining (`on` answers the whole object) is left
 * open, since a part can't be the whole.
 */
export type Part<Whole, Member extends keyof Whole> = {
  [Name in Member]: Whole[Name] extends (...args: infer Args) => Whole ? (...args: Args) => unknown : Whole[Name];
};
