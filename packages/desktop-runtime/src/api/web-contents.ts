import { EventEmitter } from "node:events";
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { START_PAGE } from "../browser/browser-process";
import type { PageTarget } from "../browser/page-target";
import { type HostDelivery, type PageMessage, unpackArguments } from "../page/messages";
import { PageDelivery } from "../page/page-delivery";
import { PageIntake } from "../page/page-intake";
import { ipcMain } from "./ipc-main";
import { nativeTheme } from "./native-theme";

/** The names of the two functions that connect page and host. Only this runtime's scripts use them. */
const BINDING_NAME = "__desktopRuntimeSend";
const RECEIVER_NAME = "__desktopRuntimeReceive";

/** The page of a window. Transfers the bridge's messages and applies the host's navigation rules. */
export class WebContents extends EventEmitter {
  readonly #opening: Promise<PageTarget>;
  readonly #intake = new PageIntake();
  readonly #delivery = new PageDelivery((delivery) => this.#callPage(delivery));
  #page: PageTarget | undefined;
  #address = "";
  #isDestroyed = false;

  constructor(opening: Promise<PageTarget>, bridgeScript: string | undefined) {
    super();
    this.#opening = opening.then(async (page) => {
      await this.#prepare(page, bridgeScript);
      this.#page = page;
      return page;
    });
    // `loadURL` reports a failure to its caller. If it's never called, the window reports the failure itself.
    this.#opening.catch(() => undefined);
  }

  getURL(): string {
    return this.#address;
  }

  async loadURL(address: string): Promise<void> {
    const page = await this.#opening;
    const loaded = new Promise<void>((resolve) => this.once("did-finish-load", resolve));
    const { errorText } = await page.send("Page.navigate", { url: address });
    if (errorText) throw new Error(`${errorText} loading '${address}'`);
    await loaded;
  }

  reload(): void {
    this.#page?.tell("Page.reload");
  }

  isDestroyed(): boolean {
    return this.#isDestroyed;
  }

  /** Ignores the handler, because this runtime never opens new windows. */
  setWindowOpenHandler(_handler: (details: never) => object): void {}

  release(): void {
    this.#isDestroyed = true;
    this.#delivery.close();
  }

  async #prepare(page: PageTarget, bridgeScript: string | undefined): Promise<void> {
    page.on("Runtime.bindingCalled", ({ name, payload }) => {
      if (name !== BINDING_NAME) return;
      const message = this.#intake.accept(payload as string);
      if (message) void this.#receive(message);
    });
    page.on("Page.loadEventFired", () => {
      // Ignores the window's first, empty page, which a slow browser may still be loading. If the application
      // switched to full screen now, the browser would leave it again with the next page.
      if (this.#address === "" || this.#address.includes(START_PAGE)) return;
      // Without this, going back, for example with a mouse button, would show the window's first, empty page.
      page.tell("Page.resetNavigationHistory");
      this.emit("did-finish-load");
      this.emit("did-stop-loading");
    });
    page.on("Page.frameNavigated", ({ frame }) => {
      const { parentId, url } = frame as { parentId?: string; url: string };
      if (!parentId) this.#address = url;
    });
    const source = await pageScript(bridgeScript);
    const colorScheme = { name: "prefers-color-scheme", value: nativeTheme.themeSource };
    await Promise.all([
      // The browser only adds the binding to new documents while the Runtime domain is enabled.
      page.send("Runtime.enable"),
      page.send("Runtime.addBinding", { name: BINDING_NAME }),
      page.send("Page.enable"),
      page.send("Page.addScriptToEvaluateOnNewDocument", { source }),
      nativeTheme.themeSource === "system"
        ? undefined
        : page.send("Emulation.setEmulatedMedia", { features: [colorScheme] }),
    ]);
  }

  #callPage(delivery: HostDelivery): void {
    const expression = `${RECEIVER_NAME}(${JSON.stringify(delivery)})`;
    this.#page?.tell("Runtime.evaluate", { expression });
  }

  async #receive(message: PageMessage): Promise<void> {
    switch (message.kind) {
      case "invoke":
        return this.#answer(message.id, message.channel, unpackArguments(message.args));
      case "send":
        ipcMain.emit(message.channel, { sender: this }, ...unpackArguments(message.args));
        return;
      case "navigate":
        return this.#navigate(message.url, message.reload);
      case "resize":
        this.emit("resized", message.width, message.height);
        return;
      case "delivered":
        this.#delivery.delivered(message.delivery, message.read);
    }
  }

  async #answer(id: string, channel: string, args: unknown[]): Promise<void> {
    try {
      const value = await ipcMain.answer(channel, { sender: this }, args);
      await this.#delivery.deliver({ kind: "reply", id, value });
    } catch (error) {
      const message = `Error invoking remote method '${channel}': ${error}`;
      await this.#delivery.deliver({ kind: "failure", id, message });
    }
  }

  #navigate(url: string, reload: boolean): void {
    let prevented = false;
    const preventDefault = () => {
      prevented = true;
    };
    this.emit("will-navigate", { url, preventDefault });
    if (prevented) return;
    this.#page?.tell(reload ? "Page.reload" : "Page.navigate", reload ? {} : { url });
  }
}

/**
 * The script that runs in every document before the document's own scripts: first the connection to the host, then
 * the bridge script.
 */
async function pageScript(bridgeScript: string | undefined): Promise<string> {
  const connection = await readFile(join(import.meta.dirname, "page.js"), "utf8");
  const bridge = bridgeScript === undefined ? "" : await readFile(bridgeScript, "utf8");
  return `(() => {
${connection}
const require = desktopRuntimePage.install("${BINDING_NAME}", "${RECEIVER_NAME}");
if (!require) return;
const module = { exports: {} };
((require, module, exports) => {
${bridge}
})(require, module, module.exports);
})();`;
}
