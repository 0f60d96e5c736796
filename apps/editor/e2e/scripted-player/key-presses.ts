/** The keys that are held. The page gets the same events as from a keyboard. */
const held = new Set<string>();

function send(type: "keydown" | "keyup", code: string): void {
  document.body.dispatchEvent(new KeyboardEvent(type, { code, key: code, bubbles: true, cancelable: true }));
}

export function press(code: string): void {
  send("keydown", code);
  send("keyup", code);
}

/** Holds these keys and no others. */
export function hold(...codes: string[]): void {
  for (const code of [...held].filter((one) => !codes.includes(one))) {
    held.delete(code);
    send("keyup", code);
  }
  for (const code of codes.filter((one) => !held.has(one))) {
    held.add(code);
    send("keydown", code);
  }
}

/** The sine of 22.5°. From this angle on, a diagonal step is closer to the direction than a straight one. */
const OBLIQUE = Math.sin(Math.PI / 8);

/** The keys that walk in this direction; none for a zero vector. */
export function keysTowards(x: number, y: number): string[] {
  const oblique = Math.hypot(x, y) * OBLIQUE;
  return [
    ...(x > oblique ? ["KeyD"] : x < -oblique ? ["KeyA"] : []),
    ...(y > oblique ? ["KeyS"] : y < -oblique ? ["KeyW"] : []),
  ];
}
