/*
 * Lists the looks of the modern pack's creatures. Each entry combines a body shape, surface,
 * feature, size and two colors with an id, a name and tags. Enemies of the same pack find their
 * creature by id and take their color from this list, so the two have to change together.
 */
import type { GenrePackCreature } from "../pack-record";
import { creature } from "../writing/figures";

/**
 * Four body shapes occur twice and are told apart by their other traits: the stray dog is a medium
 * quadruped without a feature, the guard dog a large one with eyes. The large creatures are
 * exactly those tagged "elite", so a change of size calls for a look at the tags. Look entries up
 * by id and not by name, since the two can differ, as with "meter-wisp", which is called
 * Substation Wisp. The size here is separate from LARGE_FIGURES, which has no sheet of this pack.
 */
export const MODERN_CREATURES: GenrePackCreature[] = [
  creature(
    "sewer-sludge",
    "Sewer Sludge",
    { body: "blob", surface: "gel", feature: "none", size: "medium", color: "#7c7a45", accent: "#b8b56a" },
    ["ooze"],
  ),
  creature(
    "fatberg",
    "Fatberg",
    { body: "blob", surface: "solid", feature: "eyes", size: "large", color: "#cfc3a0", accent: "#7a5a3a" },
    ["ooze", "elite"],
  ),
  creature(
    "stray-dog",
    "Stray Dog",
    {
      body: "quadruped",
      surface: "fur",
      feature: "none",
      size: "medium",
      color: "#a3794f",
      accent: "#e2cfa8",
    },
    ["animal"],
  ),
  creature(
    "guard-dog",
    "Guard Dog",
    {
      body: "quadruped",
      surface: "fur",
      feature: "eyes",
      size: "large",
      color: "#3d3633",
      accent: "#b5703a",
    },
    ["animal", "elite"],
  ),
  creature(
    "camera-drone",
    "Camera Drone",
    {
      body: "flyer",
      surface: "metal",
      feature: "single-eye",
      size: "small",
      color: "#d5dade",
      accent: "#c94a4a",
    },
    ["drone", "flying"],
  ),
  creature(
    "pigeon-flock",
    "Pigeon Flock",
    { body: "swarm", surface: "fur", feature: "none", size: "small", color: "#8f97a6", accent: "#6a8f7a" },
    ["animal", "flying"],
  ),
  creature(
    "roach-tide",
    "Roach Tide",
    {
      body: "crawler",
      surface: "chitin",
      feature: "antennae",
      size: "small",
      color: "#7d4526",
      accent: "#c98a4a",
    },
    ["vermin"],
  ),
  creature(
    "car-park-crawler",
    "Car Park Crawler",
    {
      body: "crawler",
      surface: "chitin",
      feature: "mandibles",
      size: "large",
      color: "#5d646e",
      accent: "#e8a13f",
    },
    ["vermin", "elite"],
  ),
  creature(
    "drain-eel",
    "Drain Eel",
    { body: "serpent", surface: "gel", feature: "none", size: "medium", color: "#4a6458", accent: "#9db88a" },
    ["animal"],
  ),
  creature(
    "scrapyard-hulk",
    "Scrapyard Hulk",
    { body: "hulk", surface: "metal", feature: "cracks", size: "large", color: "#a8573a", accent: "#e8a13f" },
    ["construct", "elite"],
  ),
  creature(
    "rat-tide",
    "Rat Tide",
    { body: "swarm", surface: "fur", feature: "eyes", size: "medium", color: "#6b6058", accent: "#e2a08a" },
    ["vermin"],
  ),
  creature(
    "meter-wisp",
    "Substation Wisp",
    {
      body: "floater",
      surface: "vapour",
      feature: "glow",
      size: "small",
      color: "#8fc7d8",
      accent: "#f4f2c0",
    },
    ["anomaly"],
  ),
];
