import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { t } from "../core/runtime-text";
import { type AssetResolver, applyThemeStyles } from "../core/theme-styles";
import { element } from "../ui/element";
import { focusClicked } from "../ui/focus-clicked";
import { type AssetUrls, assetResolver } from "../visual/assets/asset-address";
import { MenuNavigation } from "./menu-navigation";
import { titleBackdrop } from "./title-backdrop";
import { drawHero } from "./title-hero";
import { controlsList, menuButton, optionsPanel, quitPanel } from "./title-panels";

const LONG_TITLE = 32;
/** Another font is better than no title. */
const LONGEST_WAIT_MS = 1000;

interface TitleActions {
  newGame: () => void;
  /** Absent: there is no save to go on with. */
  continueGame?: () => void;
}

/** The first thing that a player sees. Works by mouse, keyboard and gamepad. */
export class TitleScreen {
  readonly root = element("section", "title-screen");
  /** Resolved once it has come into sight. */
  readonly shown: Promise<void>;
  readonly #menu: HTMLElement;
  readonly #navigation: MenuNavigation;
  #panel: HTMLElement | undefined;
  /** The menu's button that opened the panel. */
  #opener: HTMLElement | undefined;

  constructor(bundle: ProjectBundle, assetUrls: AssetUrls, actions: TitleActions) {
    const addressOf = assetResolver(bundle, assetUrls);
    applyThemeStyles(this.root, bundle.visualTheme, addressOf);
    this.#menu = this.#createMenu(actions);
    const content = element("div", "title-screen__content", [
      heading(bundle, addressOf(bundle.visualTheme?.logoAssetId)),
      this.#menu,
      controlsList(),
    ]);
    this.root.append(backdrop(bundle, addressOf), content);
    focusClicked(this.root);
    this.shown = appearWithLetters(content);
    this.#navigation = new MenuNavigation(() => this.#panel ?? this.#menu, {
      cancel: () => this.#closePanel(),
    });
  }

  focus(): void {
    this.#menu.querySelector("button")?.focus();
  }

  destroy(): void {
    this.#navigation.destroy();
    this.root.remove();
  }

  #createMenu({ newGame, continueGame }: TitleActions): HTMLElement {
    const close = () => this.#closePanel();
    const buttons = [
      menuButton(t("title.newGame", "New Game"), newGame),
      menuButton(t("title.options", "Options"), () => this.#openPanel(optionsPanel(close))),
      menuButton(t("title.quit", "Quit"), () => {
        // Only a window of the game's own closes; a browser tab stays, and the panel says what to do.
        window.close();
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

/** The letters are asked for when they are first laid out. On a busy machine they come after the title. */
async function appearWithLetters(content: HTMLElement): Promise<void> {
  content.style.animationPlayState = "paused";
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  await Promise.race([document.fonts.ready, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
  content.style.animationPlayState = "";
  await Promise.allSettled(content.getAnimations().map(({ finished }) => finished));
}

function backdrop(bundle: ProjectBundle, addressOf: AssetResolver): HTMLElement {
  const drawn = () => {
    const canvas = titleBackdrop(drawHero(bundle, addressOf));
    canvas.className = "title-screen__backdrop";
    return canvas;
  };
  const address = addressOf(bundle.visualTheme?.titleBackgroundAssetId);
  if (!address) return drawn();
  const picture = element("img", "title-screen__backdrop");
  picture.alt = "";
  picture.src = address;
  picture.addEventListener("error", () => picture.replaceWith(drawn()), { once: true });
  return picture;
}

function heading({ manifest }: ProjectBundle, logo: string | undefined): HTMLElement {
  const { gameTitle, developer } = manifest;
  const title = element("h1", "title-screen__title", gameTitle);
  title.classList.toggle("title-screen__title--long", gameTitle.length > LONG_TITLE);
  if (logo) {
    const picture = element("img", "title-screen__logo");
    picture.alt = gameTitle;
    picture.src = logo;
    picture.addEventListener("error", () => title.replaceChildren(gameTitle), { once: true });
    title.replaceChildren(picture);
  }
  return element("header", "title-screen__heading", [
    element("p", "title-screen__eyebrow", t("title.eyebrow", "A {engine} game", { engine: ENGINE_NAME })),
    title,
    ...(developer
      ? [element("p", "title-screen__byline", t("title.byline", "by {developer}", { developer }))]
      : []),
  ]);
}
