import type { SceneryLooks } from "../scenery-pictures";

export const MODERN_SCENERY_LOOKS: SceneryLooks = {};
