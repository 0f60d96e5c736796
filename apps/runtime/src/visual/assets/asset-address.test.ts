import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { assetAddress } from "./asset-address";

const [hero] = createSmallProject().assets;

it.each<[path: string, address: string | undefined]>([
  ["assets/sprites/hero #1?.png", "assets/sprites/hero%20%231%3F.png"],
  ["assets/..hidden/hero...png", "assets/..hidden/hero...png"],
  ["//attacker.test/share/bow.png", undefined],
  ["/etc/bow.png", undefined],
  ["assets/icons/../../../../x.png", undefined],
])("accepts only paths inside the game's folder: %s", (path, address) => {
  expect(assetAddress({ ...hero!, path }, {})).toBe(address);
});

it("uses a given address, and doesn't request unavailable files", () => {
  expect(assetAddress(hero!, { [hero!.id]: "data:," })).toBe("data:,");
  expect(assetAddress(hero!, { [hero!.id]: "" })).toBeUndefined();
});
