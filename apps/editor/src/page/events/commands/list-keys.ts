import { holdsCommand } from "../../form/command-key";
import { type PressedKey, shortcutLetter } from "../../form/shortcut-letter";

export type ListKeyAction =
  | { kind: "go"; steps: number; ticks: boolean }
  | { kind: "move"; by: -1 | 1 }
  | { kind: "add"; search: string }
  | { kind: "edit" | "remove" | "duplicate" | "tick" | "tickAll" | "untick" | "copy" | "cut" | "paste" };

const PAGE_ROWS = 12;

const STEPS: Record<string, number> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -PAGE_ROWS,
  PageDown: PAGE_ROWS,
  Home: -Infinity,
  End: Infinity,
};

const PLAIN_KEYS: Record<string, ListKeyAction> = {
  Enter: { kind: "edit" },
  F2: { kind: "edit" },
  Insert: { kind: "add", search: "" },
  Delete: { kind: "remove" },
  Backspace: { kind: "remove" },
  " ": { kind: "tick" },
  Escape: { kind: "untick" },
};

const CONTROL_KEYS: Record<string, ListKeyAction> = {
  Enter: { kind: "add", search: "" },
  A: { kind: "tickAll" },
  C: { kind: "copy" },
  D: { kind: "duplicate" },
  V: { kind: "paste" },
  X: { kind: "cut" },
};

/** Returns the action of a key. A letter starts the search for a new command. */
export function listKeyAction(
  event: PressedKey & Pick<KeyboardEvent, "ctrlKey" | "metaKey" | "shiftKey">,
): ListKeyAction | undefined {
  const { key, altKey, shiftKey } = event;
  if (altKey) {
    if (key !== "ArrowUp" && key !== "ArrowDown") return undefined;
    return { kind: "move", by: key === "ArrowUp" ? -1 : 1 };
  }
  if (holdsCommand(event)) return shiftKey ? undefined : CONTROL_KEYS[shortcutLetter(event) ?? key];
  if (event.ctrlKey || event.metaKey) return undefined;
  const steps = STEPS[key];
  if (steps !== undefined) return { kind: "go", steps, ticks: shiftKey };
  return PLAIN_KEYS[key] ?? (key.length === 1 ? { kind: "add", search: key } : undefined);
}

export const LIST_KEYS: [keys: string, meaning: string][] = [
  ["A letter", "Find a command by its name and add it after this one"],
  ["Ctrl+Enter", "Add a message after this command, or apply an open form"],
  ["Enter", "Edit the command"],
  ["Delete", "Delete the ticked commands, or this one"],
  ["Space, Shift+↑/↓", "Tick commands"],
  ["Ctrl+C / X / V", "Copy, cut and paste"],
  ["Alt+↑/↓", "Move the ticked commands, or this one"],
  ["Ctrl+D", "Duplicate the command"],
];
