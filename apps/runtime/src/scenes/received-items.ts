import { t } from "../core/runtime-text";
import type { GameScene } from "./game-scene";

export function notifyItemReceived({ ui, records }: GameScene, itemId: string, count: number): void {
  const item = records.items.get(itemId)?.name;
  if (!item) return;
  const text =
    count === 1
      ? t("event.gift", "Received {item}.", { item })
      : t("event.gifts", "Received {count} × {item}.", { item, count });
  ui.showToast(text, "success");
}
