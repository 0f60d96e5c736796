/**
 * As the engine loads, it tries out on a canvas of its own whether the page can draw with WebGL. Without a graphics card
 * that takes as long as to get the game's canvas ready, up to half a second. So the test is passed without a try: should
 * the game's own canvas get no WebGL, the engine draws without it all the same.
 *
 * To be imported before the engine.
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

// By then the engine has loaded, whether it has tried or not.
queueMicrotask(restore);
