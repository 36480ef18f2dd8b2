import { randomBytes } from "node:crypto";
import { type Clone, encode } from "../clone";
import type { FromPage, ToPage } from "../messages";
import type { Page } from "./page";

/** Exchanges messages with the shell's script in the page. */
export class PageLink {
  // Random names, so that frames in the page can't guess them.
  readonly toShell = `shell${randomBytes(16).toString("hex")}`;
  readonly fromShell = `page${randomBytes(16).toString("hex")}`;

  constructor(private readonly page: Promise<Page>) {}

  async listen(page: Page, receive: (message: FromPage) => void): Promise<void> {
    page.on("Runtime.bindingCalled", ({ name, payload }) => {
      if (name === this.toShell) {
        receive(JSON.parse(payload));
      }
    });
    await page.send("Runtime.addBinding", { name: this.toShell });
  }

  tell(message: ToPage): void {
    // Ignored, because the page may have closed.
    this.#evaluate(message).catch(() => {});
  }

  answer(id: string, answer: Promise<Clone>): void {
    answer.then(
      (value) => this.tell({ type: "answer", id, value }),
      (failure: Error) => this.tell({ type: "failure", id, message: failure.message }),
    );
  }

  /** Only the browser knows the path of a selected file. */
  async locateFile(id: string): Promise<Clone> {
    const { result } = await this.#evaluate({ type: "file", id });
    const { objectId } = result;
    return encode(objectId ? (await (await this.page).send("DOM.getFileInfo", { objectId })).path : "");
  }

  async #evaluate(message: ToPage) {
    // Uses single quotes, because the double quotes of JSON would have to be escaped again.
    const text = JSON.stringify(message).replace(/[\\']/g, "\\$&");
    return (await this.page).send("Runtime.evaluate", { expression: `globalThis.${this.fromShell}?.('${text}')` });
  }
}
