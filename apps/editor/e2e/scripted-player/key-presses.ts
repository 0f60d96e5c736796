/** Which keys the player holds; the page hears them as it hears a keyboard. */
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

/** Where a diagonal step is nearer to the way than a straight one. */
const OBLIQUE = Math.sin(Math.PI / 8);

/** The keys that lead there; none without a way. */
export function keysTowards(x: number, y: number): string[] {
  const oblique = Math.hypot(x, y) * OBLIQUE;
  return [
    ...(x > oblique ? ["KeyD"] : x < -oblique ? ["KeyA"] : []),
    ...(y > oblique ? ["KeyS"] : y < -oblique ? ["KeyW"] : []),
  ];
}
