import { t } from "../../core/runtime-text";

export function formatPlayTime(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor((seconds % 3600) / 60);
  return hours > 0
    ? t("menu.save.playTimeHours", "{hours}h {minutes}m", { hours, minutes })
    : t("menu.save.playTimeMinutes", "{minutes}m", { minutes });
}

/**
 * Formats a time in the player's locale. In English, the month is written as a name, because 4/3 is the fourth of
 * March in some countries.
 */
export function formatTimestamp(text: string): string {
  const time = new Date(text);
  return Number.isNaN(time.getTime())
    ? text
    : time.toLocaleString(undefined, { dateStyle: "medium", timeStyle: "medium" });
}
