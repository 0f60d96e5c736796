import { t } from "../../core/runtime-text";
import { element } from "../element";
import type { OverlayLayer } from "./overlay-layer";
import "./shop.css";

export interface ShopItem {
  id: string;
  name: string;
  description: string;
  price: number;
  iconUrl?: string | undefined;
}

export interface ShopResult {
  currency: number;
  /** Item id → units bought. */
  purchases: Record<string, number>;
}

/** Opens a shop until the player leaves. The caller has to store the purchases and the remaining money. */
export function showShop(
  layer: OverlayLayer,
  title: string,
  items: readonly ShopItem[],
  money: number,
): Promise<ShopResult> {
  const result: ShopResult = { currency: money, purchases: {} };
  const purse = element("strong", "runtime-shop__currency");
  const rows = items.map((item) => shopRow(item, () => buy(item)));
  const close = element("button", "runtime-shop__close", t("ui.shop.close", "Close Shop"));
  close.type = "button";
  close.dataset.gamepadCancel = "";
  const panel = element("div", "runtime-shop", [
    element("header", "runtime-shop__header", [element("h2", "", title), purse]),
    element("div", "runtime-shop__list", rows),
    close,
  ]);
  panel.setAttribute("role", "dialog");
  panel.setAttribute("aria-label", title);
  panel.ariaDescription = inCurrency(money);

  const update = () => {
    purse.textContent = inCurrency(result.currency);
    for (const button of panel.querySelectorAll<HTMLButtonElement>("[data-price]")) {
      button.disabled = Number(button.dataset.price) > result.currency;
      // Keyboards and gamepads can still look at goods that the player can't afford.
      if (button.disabled) button.parentElement!.tabIndex = 0;
    }
    if (!document.activeElement?.matches(":disabled")) return;
    // A disabled button loses the focus, so move it to the close button.
    close.focus();
    layer.awaitPause();
  };
  const buy = ({ id, price }: ShopItem) => {
    if (price > result.currency) return;
    result.currency -= price;
    result.purchases[id] = (result.purchases[id] ?? 0) + 1;
    update();
    layer.speak(inCurrency(result.currency));
  };
  update();
  return new Promise((resolve) => {
    const leave = () => {
      layer.close(overlay);
      resolve(result);
    };
    const overlay = { element: panel, needsCare: true, cancel: leave };
    close.onclick = leave;
    layer.open(overlay, close);
  });
}

function inCurrency(amount: number): string {
  return t("ui.shop.currency", "{amount} currency", { amount });
}

function shopRow({ name, description, price, iconUrl }: ShopItem, onBuy: () => void): HTMLElement {
  const button = element("button", "runtime-shop__buy", t("ui.shop.buy", "Buy"));
  button.type = "button";
  button.dataset.price = String(price);
  button.ariaLabel = `${button.textContent} ${name}, ${inCurrency(price)}`;
  button.ariaDescription = description;
  button.onclick = onBuy;
  const row = element("div", "runtime-shop__row", [
    element("div", "runtime-shop__details", [element("strong", "", name), element("small", "", description)]),
    element("span", "runtime-shop__price", String(price)),
    button,
  ]);
  if (iconUrl) {
    const icon = element("img", "runtime-shop__icon");
    icon.src = iconUrl;
    icon.alt = "";
    row.prepend(icon);
  }
  return row;
}
