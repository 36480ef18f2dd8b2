/** One element of an icon on its 24 by 24 grid. Colour and width of the lines come from the style sheet. */
export type IconShape =
  | { readonly tag: "path"; readonly attrs: { readonly d: string } }
  | { readonly tag: "circle"; readonly attrs: Readonly<Record<"cx" | "cy" | "r", string>> }
  | { readonly tag: "rect"; readonly attrs: Readonly<Record<"x" | "y" | "width" | "height" | "rx", string>> };

export const path = (d: string): IconShape => ({ tag: "path", attrs: { d } });

export const circle = (cx: string, cy: string, r: string): IconShape => ({ tag: "circle", attrs: { cx, cy, r } });

export const rect = (x: string, y: string, width: string, height: string, rx: string): IconShape => ({
  tag: "rect",
  attrs: { x, y, width, height, rx },
});
