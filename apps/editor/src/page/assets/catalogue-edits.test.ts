import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { afterEach, expect, it, vi } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { removeAsset } from "./catalogue-edits";

const store = useEditorStore.getState;

afterEach(() => vi.unstubAllGlobals());

it("says whose clips go with a sheet, and which sounds the game plays by itself", () => {
  store().loadProject({ rootPath: "/willow", bundle: createSampleProjectBundle(), recoveryAvailable: false });
  const confirm = vi.fn((_question: string) => true);
  vi.stubGlobal("window", { confirm, halvane: { renewFocus: async () => {} } });
  const remove = (id: string) => {
    const { assets, animations } = store().openedProject!.bundle;
    removeAsset(assets.find((asset) => asset.id === id)!);
    const left = store().openedProject!.bundle.animations;
    return { lost: animations.length - left.length, told: store().output.at(-1)!.message };
  };

  const { lost, told } = remove("asset-sprite-tobble-walk");
  expect(lost).toBeGreaterThan(0);
  expect(told).toMatch(new RegExp(`went ${lost} clips of Tobble\\b`));
  expect(remove("asset-sfx-sword-hit").told).toBe(told);
  expect(confirm.mock.lastCall![0]).toContain("The game itself plays this sound");
  remove("asset-sfx-alarm");
  expect(confirm.mock.lastCall![0]).not.toContain("The game itself");
});
