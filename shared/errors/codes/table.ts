/** Returns an object in which every key has its own name as the value. */
export function codes<const Names extends readonly string[]>(
  ...names: Names
): { readonly [Name in Names[number]]: Name };
export function codes(...names: string[]): object {
  return Object.fromEntries(names.map((name) => [name, name]));
}
