import { build } from "./build";
import { prepareRuntimeRelease } from "./runtime-release";

/** Journeys drive what is built, which must be what the sources say. */
export default async function setup(): Promise<void> {
  await build();
  await prepareRuntimeRelease();
}
