import { expect, it, vi } from "vitest";
import { talkCommands } from "./talk-commands";

it.each<keyof ReturnType<typeof talkCommands>>(["showText", "showChoices", "showScrollingText"])(
  "%s lets the next voice clip replace the last one once the player continues",
  async (command) => {
    const endMessage = vi.fn();
    let continueGame = () => {};
    const shown = new Promise<void>((resolve) => {
      continueGame = resolve;
    });
    const scene = {
      ui: { [command]: () => shown },
      world: { audio: { endMessage } },
      dependencies: { assetAddress: () => undefined },
      time: { now: 0 },
    };
    const show = talkCommands(scene as never, {} as never)[command] as () => Promise<unknown>;
    const ended = show();
    await Promise.resolve();
    expect(endMessage).not.toHaveBeenCalled();
    continueGame();
    await ended;
    expect(endMessage).toHaveBeenCalledOnce();
  },
);
