const KEY_PREFIX = "halvane.layout.";

export function readPanelSize(name: string, fallback: number): number {
  const stored = Number(localStorage.getItem(KEY_PREFIX + name));
  return Number.isFinite(stored) && stored > 0 ? stored : fallback;
}

export function writePanelSize(name: string, size: number): void {
  localStorage.setItem(KEY_PREFIX + name, String(size));
}
