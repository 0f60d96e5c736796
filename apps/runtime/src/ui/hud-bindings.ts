import { ownValue } from "@halvane/shared/model/own-value";

/** The values that bound widgets can show, over the game and in its menus. */
export interface HudBindingSource {
  actorName: string;
  hp: number;
  maxHp: number;
  mp: number;
  maxMp: number;
  currency: number;
}

type Read<Value> = (source: HudBindingSource) => Value;

export const BINDING_TEXT_PATHS: Readonly<Record<string, Read<string>>> = {
  "party.controlled.name": ({ actorName }) => actorName,
  "party.controlled.hp": ({ hp }) => String(Math.ceil(hp)),
  "party.controlled.maxHp": ({ maxHp }) => String(maxHp),
  "party.controlled.mp": ({ mp }) => String(Math.ceil(mp)),
  "party.controlled.maxMp": ({ maxMp }) => String(maxMp),
  "party.currency": ({ currency }) => String(currency),
};

export const BINDING_FRACTION_PATHS: Readonly<Record<string, Read<number>>> = {
  "party.controlled.hp": ({ hp, maxHp }) => barFraction(hp, maxHp),
  "party.controlled.mp": ({ mp, maxMp }) => barFraction(mp, maxMp),
};

/** Returns undefined for an unknown path and for pictures. */
export function resolveBindingText(binding: string, source: HudBindingSource): string | undefined {
  return ownValue(BINDING_TEXT_PATHS, binding)?.(source);
}

export function resolveBindingFraction(binding: string, source: HudBindingSource): number | undefined {
  return ownValue(BINDING_FRACTION_PATHS, binding)?.(source);
}

/** The filled part of a bar, from 0 to 1. */
export function barFraction(current: number, maximum: number): number {
  if (!Number.isFinite(current) || !Number.isFinite(maximum) || maximum <= 0) return 0;
  return Math.min(1, Math.max(0, current / maximum));
}
