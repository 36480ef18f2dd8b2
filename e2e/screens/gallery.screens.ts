import { it } from "vitest";
import { openDesk } from "../client";
import { visitControls } from "../controls";
import { picture } from "./walk";

const FORCED_STATES = {
  '[data-state="Hover"] *': ["hover"],
  '[data-state="Pressed"] *': ["hover", "active"],
  '[data-state="Focus"] :is(button, input)': ["focus", "focus-visible"],
};

it("every control, also in the states that take a pointer or a key", async () => {
  const { page } = await (await openDesk()).start();
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("DOM.enable");
  await devtools.send("CSS.enable");
  await visitControls(page, async (group) => {
    const { root } = await devtools.send("DOM.getDocument");
    for (const [selector, forcedPseudoClasses] of Object.entries(FORCED_STATES)) {
      const { nodeIds } = await devtools.send("DOM.querySelectorAll", { nodeId: root.nodeId, selector });
      for (const nodeId of nodeIds) {
        await devtools.send("CSS.forcePseudoState", { nodeId, forcedPseudoClasses });
      }
    }
    await picture(page, devtools, `controls-${group}`);
  });
});
