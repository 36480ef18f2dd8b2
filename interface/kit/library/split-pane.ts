import { useLayoutEffect } from "react";
import type { PaneSizePreset } from "../panes/pane-size";
import { readPaneSize } from "../panes/stored-pane-size";

const LIBRARY_SPLIT_LIST_WIDTH = 320;
const LIBRARY_SPLIT_BAR_PAD = 16;

/** `name` is the library's, such as "goals". */
export const librarySplitPane = (name: string): PaneSizePreset => ({
  storageKey: `tarnivex.${name}.list-pane-width`,
  cssVarName: `--${name}-list-pane-width`,
  defaultSize: LIBRARY_SPLIT_LIST_WIDTH,
  minSize: 240,
  maxSize: 520,
  axis: "horizontal",
});

/** The list's width as a CSS length. In a narrow sheet the style sheets cap it. */
export const splitListWidth = (pane: PaneSizePreset): string =>
  `min(var(${pane.cssVarName}, ${readPaneSize(pane)}px), var(--split-list-max, 100vw))`;

/** For the `leadWidth` of the page's header. */
export const splitBarLeadWidth = (pane: PaneSizePreset): string =>
  `calc(${splitListWidth(pane)} - ${LIBRARY_SPLIT_BAR_PAD}px)`;

/** The window bar lies outside of the page, and follows a pane's width through the document's root. */
export function useMirrorPaneWidthToRoot(cssVarName: string, size: number): void {
  useLayoutEffect(() => {
    const { style } = document.documentElement;
    style.setProperty(cssVarName, `${size}px`);
    return () => void style.removeProperty(cssVarName);
  }, [cssVarName, size]);
}
