/*
 * Checks that a manifest saved with fewer settings still loads, and that the schema supplies the
 * missing ones. Each test starts from the same minimal manifest, changes at most a few settings,
 * and parses it. The cases separate a missing setting, which gets the default, from an empty one,
 * which doesn't always.
 */
import { describe, expect, it } from "vitest";
import { DEFAULT_DAY_NIGHT_STOPS, DEFAULT_EQUIP_SLOTS, ProjectManifestSchema } from "./manifest";

function oldManifest() {
  // Builds a new object on each call because tests change it with `Object.assign`. The empty
  // engine version, the game version "beta" and the time without seconds are valid on purpose: the
  // schema must keep accepting them.
  return {
    schemaVersion: 1,
    engineVersion: "",
    id: "game",
    projectName: "Game",
    gameTitle: "Game",
    developer: "",
    gameVersion: "beta",
    defaultLanguage: "en",
    createdAt: "2025-01-01T00:00Z",
    modifiedAt: "2025-01-01T00:00:00.000Z",
    settings: {
      display: {
        resolution: { width: 160, height: 90 },
        pixelPerfect: true,
        integerScaling: true,
        scalingMode: "nearest",
        fullscreenMode: "windowed",
        preserveAspectRatio: true,
        letterbox: true,
        backgroundColor: "#000000",
      },
      gameplay: {
        movementMode: "grid",
        combatMode: "on-map",
        partyMode: "party",
        maxActiveParty: 4,
        maxReserveParty: 4,
        characterSwitching: true,
        switchingCooldownMs: 0,
      },
      accessibility: {
        textSpeed: 40,
        screenShake: 1,
        flashIntensity: 1,
        uiScale: 1,
        highContrast: false,
        instantText: false,
      },
      startingMapId: "map",
      startingPosition: { x: 1, y: 2 },
      startingActorId: "actor",
      autosaveIntervalSeconds: 15,
      saveSlots: 3,
    },
  };
}

describe("ProjectManifestSchema", () => {
  it("fills in the settings missing from an older manifest, and adds nothing else", () => {
    const old = oldManifest();
    expect(ProjectManifestSchema.parse(old)).toEqual({
      ...old,
      settings: {
        ...old.settings,
        display: {
          ...old.settings.display,
          dayNight: {
            enabled: false,
            dayLengthSeconds: 600,
            startTime: 0.35,
            stops: DEFAULT_DAY_NIGHT_STOPS,
          },
          mapTransition: { style: "fade", durationMs: 280, color: "#000000" },
          battleTransition: { style: "iris", durationMs: 280, color: "#000000" },
        },
        gameplay: {
          ...old.settings.gameplay,
          reserveExperienceRate: 0.5,
          maximumSimultaneousAttackers: 2,
          parryWindowMs: 220,
          counterWindowMs: 1200,
          counterDamageMultiplier: 1.75,
        },
        equipSlots: DEFAULT_EQUIP_SLOTS,
      },
    });
  });

  it("returns copies of its default lists", () => {
    const { settings } = ProjectManifestSchema.parse(oldManifest());
    // Changes nested values in one result, then parses again. If the schema handed out its default
    // objects themselves, the second result would show "Changed", 1 and 1 instead of the original
    // values.
    settings.equipSlots[0]!.name = "Changed";
    settings.display.dayNight.stops[0]!.opacity = 1;
    settings.display.mapTransition.durationMs = 1;
    const fresh = ProjectManifestSchema.parse(oldManifest()).settings;
    expect(fresh.equipSlots[0]?.name).toBe("Weapon");
    expect(fresh.display.dayNight.stops[0]?.opacity).toBe(0.55);
    expect(fresh.display.mapTransition.durationMs).toBe(280);
  });

  it("fills in the defaults of an empty battle transition and day cycle", () => {
    const manifest = oldManifest();
    // The "iris" default applies only when the whole transition is missing. An empty object is
    // present, so its style comes from `ScreenTransitionSchema` and is "fade".
    Object.assign(manifest.settings.display, { battleTransition: {}, dayNight: { enabled: true } });
    const { display } = ProjectManifestSchema.parse(manifest).settings;
    expect(display.battleTransition.style).toBe("fade");
    expect(display.dayNight.stops).toHaveLength(4);
  });

  it("reports the path of an invalid nested setting", () => {
    const manifest = oldManifest();
    Object.assign(manifest.settings.display, {
      dayNight: { stops: [{ at: 2, color: "#000000", opacity: 0 }] },
    });
    // Just `at` is out of range, so exactly one issue is expected. Its path includes the index 0
    // of the stop in the list.
    expect(ProjectManifestSchema.safeParse(manifest).error?.issues.map(({ path }) => path)).toEqual([
      ["settings", "display", "dayNight", "stops", 0, "at"],
    ]);
  });

  it("keeps an empty list of slots empty", () => {
    const manifest = oldManifest();
    // An empty list is a value, not a missing one, so the default slots must not replace it.
    Object.assign(manifest.settings, { equipSlots: [] });
    expect(ProjectManifestSchema.parse(manifest).settings.equipSlots).toEqual([]);
  });
});
