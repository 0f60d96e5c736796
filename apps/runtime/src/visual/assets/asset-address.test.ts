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
])("asks for nothing outside the game's folder: %s", (path, address) => {
  expect(assetAddress({ ...hero!, path }, {})).toBe(address);
});

it("takes a given address, and asks nobody for a file that can't be had", () => {
  expect(assetAddress(hero!, { [hero!.id]: "data:," })).toBe("data:,");
  expect(assetAddress(hero!, { [hero!.id]: "" })).toBeUndefined();
});
