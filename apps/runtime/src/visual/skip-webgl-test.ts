/**
 * Skips Phaser's WebGL test. While loading, Phaser tests on a separate canvas whether the page can use WebGL. Without
 * a graphics card, this takes up to half a second, as long as setting up the game's canvas. Here, the test always
 * passes. If the game's own canvas then gets no WebGL, Phaser still falls back to drawing without it.
 * Import this before Phaser.
 */
const { prototype } = HTMLCanvasElement;
const { getContext } = prototype;

const restore = () => {
  prototype.getContext = getContext;
};

prototype.getContext = function (this: HTMLCanvasElement, ...args: Parameters<typeof getContext>) {
  if (args[0] !== "webgl") return getContext.apply(this, args);
  restore();
  return {};
} as typeof getContext;

// By now Phaser has loaded, whether it has run the test or not.
queueMicrotask(restore);
