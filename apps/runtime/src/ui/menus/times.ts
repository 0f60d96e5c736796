import { t } from "../../core/runtime-text";

export function formatPlayTime(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor((seconds % 3600) / 60);
  return hours > 0
    ? t("menu.save.playTimeHours", "{hours}h {minutes}m", { hours, minutes })
    : t("menu.save.playTimeMinutes", "{minutes}m", { minutes });
}

/** In the player's own way of writing times, with the month's name: others read 4/3 as the fourth of March. */
export function formatTimestamp(text: string): string {
  const time = new Date(text);
  return Number.isNaN(time.getTime())
    ? text
    : time.toLocaleString(undefined, { dateStyle: "medium", timeStyle: "medium" });
}
