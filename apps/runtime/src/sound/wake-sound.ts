/**
 * The browser starts its sound service with the first context and holds the page up meanwhile, longer than the rest
 * of a small game takes to begin. Called while something else is being waited for.
 */
export function wakeSound(): void {
  try {
    void new AudioContext().close();
  } catch {
    // The game is silent then, and says nothing of it either.
  }
}
