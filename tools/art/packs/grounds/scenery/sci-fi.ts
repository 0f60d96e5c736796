import type { SceneryLooks } from "../scenery-pictures";

export const SCI_FI_SCENERY_LOOKS: SceneryLooks = {};
