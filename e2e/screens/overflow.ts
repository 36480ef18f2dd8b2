import type { Page } from "playwright-core";

/**
 * Controls and texts that stick out of the window or are cut off, where no scrolling brings them into sight and
 * no ellipsis says that there is more. The client's own words on a button or tab must be whole: only what a user
 * wrote may end in an ellipsis there.
 */
export const findCutOff = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const SLACK = 1.5;
    const AXES = [
      { start: "left", end: "right", overflow: "overflowX", size: innerWidth },
      { start: "top", end: "bottom", overflow: "overflowY", size: innerHeight },
    ] as const;

    function cutBy(box: DOMRect, holder: Element | null, axis: (typeof AXES)[number]): string | null {
      const leaves = (start: number, end: number) => box[axis.start] < start - SLACK || box[axis.end] > end + SLACK;
      for (; holder && holder !== document.body; holder = holder.parentElement) {
        const style = getComputedStyle(holder);
        const overflow = style[axis.overflow];
        const edge = holder.getBoundingClientRect();
        const isForReadersOnly = overflow !== "visible" && Math.min(edge.width, edge.height) <= 1;
        const saysSo = axis.start === "left" ? style.textOverflow === "ellipsis" : style.webkitLineClamp !== "none";
        if (isForReadersOnly || saysSo || overflow === "auto" || overflow === "scroll") {
          return null;
        }
        if (overflow !== "visible" && leaves(edge[axis.start], edge[axis.end])) {
          return `.${holder.classList[0]}`;
        }
        if (style.position === "fixed") {
          break;
        }
      }
      return leaves(0, axis.size) ? "the window" : null;
    }

    const found = new Set<string>();
    const check = (name: string, box: DOMRect, holder: Element | null) => {
      const cutter = box.width > 1 && AXES.map((axis) => cutBy(box, holder, axis)).find(Boolean);
      if (cutter) {
        found.add(`"${name.trim().slice(0, 60)}" is cut off by ${cutter}`);
      }
    };
    for (const element of document.body.querySelectorAll("*")) {
      // The skip link waits outside until it has the focus.
      if (
        element.matches('[class*="skip-link"]') ||
        !element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
      ) {
        continue;
      }
      if (element.matches("button, a[href], input, textarea")) {
        const name = element.ariaLabel || element.textContent || element.className;
        const isFixed = getComputedStyle(element).position === "fixed";
        check(name, element.getBoundingClientRect(), isFixed ? null : element.parentElement);
      }
      const isControl = element.closest('button, [role="tab"], [role="radio"]') !== null;
      const isOwnText = window.shownTexts?.has(element.textContent?.trim() ?? "");
      if (
        isControl &&
        isOwnText &&
        element.childElementCount === 0 &&
        // Text for screen readers only is one pixel wide.
        element.clientWidth > 1 &&
        element.scrollWidth > element.clientWidth + SLACK
      ) {
        found.add(`"${element.textContent}" ends in an ellipsis`);
      }
      for (const node of element.childNodes) {
        if (node instanceof Text && node.data.trim()) {
          const range = new Range();
          range.selectNode(node);
          check(node.data, range.getBoundingClientRect(), element);
        }
      }
    }
    // The bar never wraps, so what has no room in it lands on its neighbour. Only an open search may.
    const inBar = [...document.querySelectorAll(".window-bar :is(h1, button, .ui-search:not(:focus-within))")]
      .map((element) => ({ name: element.ariaLabel || element.textContent, box: element.getBoundingClientRect() }))
      .filter(({ box }) => box.width > 1);
    for (const [index, { name, box }] of inBar.entries()) {
      const next = inBar[index + 1];
      if (next && box.right > next.box.left + SLACK) {
        found.add(`"${name}" runs into "${next.name}"`);
      }
    }
    return [...found];
  });
