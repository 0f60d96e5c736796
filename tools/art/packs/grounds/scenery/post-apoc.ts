import type { SceneryLooks } from "../scenery-pictures";

export const POST_APOC_SCENERY_LOOKS: SceneryLooks = {};
