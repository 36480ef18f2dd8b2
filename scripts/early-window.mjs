/** The groups of `first-screens.mjs` that the signed-in window needs. */
const WINDOW = ["window", "sign-in-and-window"];

/**
 * Lists the signed-in window's files in the page, so that `splash.js` can fetch them while the start's own code loads.
 * @type {import("vite").Plugin}
 */
export const earlyWindow = {
  name: "early-window",
  transformIndexHtml: {
    order: "post",
    handler(html, { bundle }) {
      // The development server has no bundle.
      if (!bundle) {
        return html;
      }
      const chunks = Object.values(bundle).filter(({ type, name }) => type === "chunk" && WINDOW.includes(name));
      if (chunks.length < WINDOW.length) {
        throw new Error("The signed-in window's files were not found");
      }
      const files = chunks.flatMap(({ fileName, viteMetadata }) => [fileName, ...(viteMetadata?.importedCss ?? [])]);
      return html.replace('src="./splash.js"', `$& data-window="${files.join(" ")}"`);
    },
  },
};
