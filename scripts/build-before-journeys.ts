import { build } from "./build";
import { prepareRuntimeRelease } from "./runtime-release";

/** Builds the project before the journeys, so that they test the current sources. */
export default async function setup(): Promise<void> {
  await build();
  await prepareRuntimeRelease();
}
