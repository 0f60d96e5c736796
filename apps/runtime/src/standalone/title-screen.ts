import type { Asset } from "@halvane/shared/model/assets";
import { ENGINE_NAME } from "@halvane/shared/model/engine";
import {
  applyAccessibilityToElement,
  settingsFromManifest,
  sharedAccessibilitySettingsStore,
} from "../core/accessibility-settings";
import { t } from "../core/runtime-text";
import { type AssetResolver, applyThemeStyles } from "../core/theme-styles";
import { readPicture } from "../loading/retry-while-offline";
import { element } from "../ui/element";
import { focusClicked } from "../ui/focus-clicked";
import { giveFocus } from "../ui/give-focus";
import { PressDebouncer } from "../ui/overlays/press-debouncer";
import { smoothShrunkPictures } from "../ui/smooth-shrunk-pictures";
import { ignoreStrayClicks, swallow } from "../ui/stray-clicks";
import { addOwnFont } from "../visual/assets/own-fonts";
import { MenuNavigation } from "./menu-navigation";
import { titleBackdrop } from "./title-backdrop";
import { drawHero } from "./title-hero";
import { controlsList, menuButton, optionsPanel, quitPanel } from "./title-panels";
import type { TitleRecords } from "./title-records";
import { titleWarnings } from "./title-warnings";

const LONG_TITLE = 32;
/** After this time the title appears in a fallback font. */
const LONGEST_WAIT_MS = 1000;

type FindAddress = (asset: Asset) => string | undefined;
type ReadFont = (font: Asset) => Promise<ArrayBuffer>;

interface TitleActions {
  newGame: () => void;
  /** Undefined without a save. */
  continueGame?: () => void;
}

/** The title screen, for mouse, keyboard and gamepad. */
export class TitleScreen {
  readonly root = element("section", "title-screen");
  /** Resolves once the fonts have loaded or take too long, so that other downloads can start. */
  readonly fontsReady: Promise<unknown>;
  /** Resolves once the title is visible. */
  readonly shown: Promise<void>;
  readonly #ends = new AbortController();
  readonly #menu: HTMLElement;
  readonly #navigation: MenuNavigation;
  /** Each promise resolves to a function that removes the font. */
  readonly #ownFonts: readonly Promise<() => void>[];
  #panel: HTMLElement | undefined;
  #opener: HTMLElement | undefined;

  constructor(records: TitleRecords, findAddress: FindAddress, readFont: ReadFont, actions: TitleActions) {
    const { manifest, visualTheme, assets } = records;
    const addressOf: AssetResolver = (assetId) => {
      const asset = assets.find(({ id }) => id === assetId);
      return asset && findAddress(asset);
    };
    applyThemeStyles(this.root, visualTheme, addressOf);
    const accessibility = sharedAccessibilitySettingsStore();
    accessibility.applyDefaults(settingsFromManifest(manifest));
    applyAccessibilityToElement(this.root, accessibility.settings);
    this.#menu = this.#createMenu(actions);
    // Screen readers read the game's name with the first button.
    this.#menu.ariaLabel = manifest.gameTitle;
    const content = element("div", "title-screen__content", [
      heading(records, addressOf(visualTheme?.logoAssetId)),
      this.#menu,
      titleWarnings(this.#ends.signal),
      controlsList(),
    ]);
    const drawn = () => drawnBackdrop(records, findAddress);
    this.root.append(backdrop(addressOf(visualTheme?.titleBackgroundAssetId), drawn), content);
    focusClicked(this.root);
    smoothShrunkPictures(this.root);
    this.#ownFonts = assets
      .filter(({ type }) => type === "font")
      .map((font) => readFont(font).then(addOwnFont));
    this.fontsReady = fontsLoaded(Promise.allSettled(this.#ownFonts));
    this.shown = appear(content, this.fontsReady);
    this.#navigation = new MenuNavigation(() => this.#panel ?? this.#menu, {
      cancel: () => this.#closePanel(),
    });
  }

  focus(): void {
    giveFocus(this.#menu.querySelector("button")!);
  }

  /**
   * Ignores presses right after a game has ended: the player may still be pressing to close its last message, which
   * must not start a new game.
   */
  awaitPause(): void {
    let debouncer = new PressDebouncer();
    void this.shown.then(() => {
      debouncer = new PressDebouncer();
    });
    ignoreStrayClicks(this.root);
    // Keys and gamepads also send clicks.
    this.root.addEventListener("click", (event) => debouncer.shouldIgnorePress() && swallow(event), true);
  }

  destroy(): void {
    this.#ends.abort();
    this.#navigation.destroy();
    this.root.remove();
    for (const font of this.#ownFonts) {
      font.then(
        (remove) => remove(),
        () => {},
      );
    }
  }

  #createMenu({ newGame, continueGame }: TitleActions): HTMLElement {
    const close = () => this.#closePanel();
    const buttons = [
      menuButton(t("title.newGame", "New Game"), newGame),
      menuButton(t("title.options", "Options"), () => this.#openPanel(optionsPanel(close))),
      menuButton(t("title.quit", "Quit"), () => {
        // Closes a desktop game's window. A browser tab stays open, and the panel tells the player to close it.
        if (location.protocol === "file:") window.close();
        this.#openPanel(quitPanel(close));
      }),
    ];
    if (continueGame) buttons.unshift(menuButton(t("title.continue", "Continue"), continueGame));
    return element("nav", "title-menu", buttons);
  }

  #openPanel(panel: HTMLElement): void {
    this.#opener = document.activeElement instanceof HTMLElement ? document.activeElement : undefined;
    this.#panel = panel;
    this.#menu.inert = true;
    this.root.append(panel);
    panel.querySelector<HTMLElement>("input, button")?.focus();
  }

  #closePanel(): void {
    if (!this.#panel) return;
    this.#panel.remove();
    this.#panel = undefined;
    this.#menu.inert = false;
    this.#opener?.focus();
  }
}

/**
 * Waits for the fonts, which the browser requests at the first layout. If the machine is busy, the title appears
 * before them.
 */
async function fontsLoaded(ownFonts: Promise<unknown>): Promise<unknown> {
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  const all = Promise.all([document.fonts.ready, ownFonts]);
  return Promise.race([all, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
}

async function appear(content: HTMLElement, fontsReady: Promise<unknown>): Promise<void> {
  content.style.animationPlayState = "paused";
  await fontsReady;
  content.style.animationPlayState = "";
  await Promise.allSettled(content.getAnimations().map(({ finished }) => finished));
}

function drawnBackdrop({ hero }: TitleRecords, findAddress: FindAddress): HTMLElement {
  const canvas = titleBackdrop(() => drawHero(hero, hero && findAddress(hero.sheet)));
  canvas.className = "title-screen__backdrop";
  return canvas;
}

function backdrop(address: string | undefined, drawn: () => HTMLElement): HTMLElement {
  if (!address) return drawn();
  return pictureFrom(address, "", "title-screen__backdrop", drawn);
}

/**
 * Shows a picture, or `instead` if the picture can't be loaded. If the player is offline, the picture appears once
 * the connection is back.
 */
function pictureFrom(address: string, alt: string, className: string, instead: () => Node): HTMLElement {
  const picture = element("img", className);
  picture.alt = alt;
  picture.src = address;
  const readAgain = async () => {
    try {
      const late = await readPicture(address);
      late.alt = alt;
      late.className = className;
      picture.replaceWith(late);
    } catch {
      picture.replaceWith(instead());
    }
  };
  picture.addEventListener("error", readAgain, { once: true });
  return picture;
}

function heading({ manifest }: TitleRecords, logo: string | undefined): HTMLElement {
  const { gameTitle, developer } = manifest;
  const title = element("h1", "title-screen__title", gameTitle);
  title.classList.toggle("title-screen__title--long", gameTitle.length > LONG_TITLE);
  if (logo) {
    const inLetters = () => new Text(gameTitle);
    title.replaceChildren(pictureFrom(logo, gameTitle, "title-screen__logo", inLetters));
  }
  return element("header", "title-screen__heading", [
    element("p", "title-screen__eyebrow", t("title.eyebrow", "A {engine} game", { engine: ENGINE_NAME })),
    title,
    ...(developer
      ? [element("p", "title-screen__byline", t("title.byline", "by {developer}", { developer }))]
      : []),
  ]);
}
