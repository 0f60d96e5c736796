/*
 * Sets the hotbar's size and the order of action slots.
 */
import type { ActionSlot } from "@halvane/shared/rules/equipment";

export const HOTBAR_SIZE = 4;
export const ACTION_SLOTS: readonly ActionSlot[] = ["melee", "ranged"];
