/*
 * Checks what event commands make the interpreter call on the game, and whether the event waits
 * for the answer. A table pairs raw commands with the expected call, and one test drives each row:
 * it holds the host's answer back, looks whether the next command has run, then releases the
 * answer and looks again. A second test sends nearly the same table through an interpreter without
 * a host. The others cover move routes, renaming and commands that fail, whether the event waits
 * for them or not.
 */
import { describe, expect, it } from "vitest";
import { createEventState } from "../fixtures/event-state";
import { createRecordingHost, type HostCall } from "../fixtures/recording-host";
import { type EventCommand, EventCommandSchema } from "../model/commands";
import { EventInterpreter } from "./interpreter";

const target = { kind: "this-event" };
const actors = { kind: "party" };
/**
 * `allowKnockout` is left out on purpose of the row for `changeHp`: the expected `false` at the
 * end of that call comes from parsing.
 */
const change = { target: actors, operation: "add", amount: 3 };
const steps = [{ type: "walking", enabled: true }];
/**
 * Serves as both input and expectation. `showPicture` gets these fields together with the anchors
 * that parsing adds (0.5 each), while `movePicture` gets exactly these four as one argument.
 */
const picture = { x: 0.1, y: 0.2, scale: 2, opacity: 0.5 };
/**
 * The rows for `playBgm` and `playBgs` share these fields, so the bus is all that tells the two
 * calls apart.
 */
const track = { assetId: "song", volume: 0.3, pitch: 1, pan: 0, fadeInMs: 5 };

/** Each command, the call that the game receives, and whether the event waits for it. */
const HANDED_OVER: [command: { type: string; [field: string]: unknown }, call: unknown[], waits: boolean][] =
  [
    [{ type: "showText", speaker: "A", text: "B", portraitAssetId: "p" }, ["showText", "A", "B", "p"], true],
    [
      { type: "showChoices", prompt: "?", choices: [{ text: "a", commands: [] }] },
      ["showChoices", "?", ["a"]],
      true,
    ],
    [{ type: "scrollingText", lines: ["a", ""], speed: 2 }, ["showScrollingText", ["a", ""], 2], true],
    [{ type: "nameInput", actorId: "a", maximumLength: 5 }, ["promptName", "a", 5], true],
    [{ type: "numberInput", variableId: "v", digits: 2 }, ["promptNumber", 2], true],
    [{ type: "fadeOut", durationMs: 7 }, ["fadeScreen", "out", 7], true],
    [{ type: "fadeIn", durationMs: 7 }, ["fadeScreen", "in", 7], true],
    [{ type: "tintScreen" }, ["tintScreen", "#000000", 0.5, 400], false],
    [{ type: "flashScreen" }, ["flashScreen", "#ffffff", 250], true],
    [{ type: "shakeScreen" }, ["shakeScreen", 400, 0.5], true],
    [{ type: "setWeather", weather: "snow" }, ["setWeather", "snow", 0.5, 1000], false],
    [{ type: "setTimeOfDay", time: 0.7 }, ["setTimeOfDay", 0.7, 2000], false],
    [
      { type: "showPicture", pictureId: "p", assetId: "a", ...picture },
      ["showPicture", { pictureId: "p", assetId: "a", anchorX: 0.5, anchorY: 0.5, ...picture }],
      false,
    ],
    [{ type: "movePicture", pictureId: "p", ...picture }, ["movePicture", "p", picture, 400], false],
    [
      { type: "movePicture", pictureId: "p", ...picture, waitForCompletion: true },
      ["movePicture", "p", picture, 400],
      true,
    ],
    [{ type: "erasePicture", pictureId: "p" }, ["erasePicture", "p"], false],
    [{ type: "scrollMap", direction: "east" }, ["scrollMap", "east", 5, 4], true],
    [{ type: "scrollMap", direction: "east", waitForCompletion: false }, ["scrollMap", "east", 5, 4], false],
    [{ type: "setCameraZoom", zoom: 2 }, ["setCameraZoom", 2, 600], false],
    [{ type: "setCameraZoom", zoom: 2, waitForCompletion: true }, ["setCameraZoom", 2, 600], true],
    [{ type: "setCameraTarget", target }, ["setCameraTarget", target], false],
    [{ type: "lockCameraToRegion", regionId: 3 }, ["lockCameraToRegion", 3], false],
    [
      { type: "changeParallax" },
      ["changeParallax", { speedX: 0.5, speedY: 0.5, repeatX: true, repeatY: false, opacity: 1 }],
      false,
    ],
    [
      { type: "changeMapTile", layerId: "l", x: 1, y: 2, tileId: -1 },
      ["changeMapTile", { layerId: "l", x: 1, y: 2, tileId: -1 }],
      false,
    ],
    [{ type: "playBgm", ...track }, ["playMusic", { ...track, bus: "music" }], false],
    [{ type: "playBgs", ...track }, ["playMusic", { ...track, bus: "ambience" }], false],
    [{ type: "fadeBgm", durationMs: 3 }, ["fadeMusic", "music", 3], true],
    [{ type: "fadeBgs", durationMs: 3 }, ["fadeMusic", "ambience", 3], true],
    [{ type: "stopBgm" }, ["stopMusic"], false],
    [{ type: "saveBgm" }, ["captureMusic"], false],
    [{ type: "resumeBgm" }, ["restoreMusic"], false],
    [{ type: "playMe", assetId: "a" }, ["playJingle", "a", 0.8], true],
    [{ type: "playMe", assetId: "a", waitForCompletion: false }, ["playJingle", "a", 0.8], false],
    [{ type: "playSound", assetId: "a", volume: 1 }, ["playSound", "a", 1], true],
    [{ type: "changeHp", ...change }, ["changeHp", actors, "add", 3, false], false],
    [{ type: "changeMp", ...change }, ["changeMp", actors, "add", 3], false],
    [
      { type: "changeStats", ...change, stat: "agility" },
      ["changeStats", actors, "agility", "add", 3],
      false,
    ],
    [
      { type: "changeEquipment", actorId: "a", slotId: "s", itemId: "i" },
      ["changeEquipment", "a", "s", "i"],
      false,
    ],
    [{ type: "changeEquipment", actorId: "a", slotId: "s" }, ["changeEquipment", "a", "s"], false],
    [
      { type: "changeSkills", target: actors, skillId: "s", learn: false },
      ["changeSkills", actors, "s", false],
      false,
    ],
    [{ type: "changeName", actorId: "a", name: "N" }, ["changeName", "a", "N"], false],
    [
      { type: "changeActorGraphic", actorId: "a", portraitAssetId: "p" },
      ["changeActorGraphic", "a", undefined, "p"],
      false,
    ],
    [{ type: "removeActor", actorId: "a" }, ["removeActor", "a"], false],
    [{ type: "forceAction", target: actors, skillId: "s" }, ["forceAction", actors, "s"], true],
    [
      { type: "changeStatusEffect", target: actors, statusEffectId: "s", apply: true },
      ["changeStatusEffect", actors, "s", true],
      false,
    ],
    [{ type: "fullRecover", target: actors }, ["fullRecover", actors], false],
    [{ type: "changeLevel", ...change }, ["changeLevel", actors, "add", 3], false],
    [{ type: "changeExperience", ...change }, ["changeExperience", actors, "add", 3], false],
    [{ type: "restoreParty" }, ["restoreParty"], true],
    [{ type: "useItem", itemId: "i" }, ["useItem", "i"], true],
    [
      { type: "setMoveRoute", target, steps, repeat: true, waitForCompletion: true },
      ["setMoveRoute", target, steps, { repeat: true, skipIfBlocked: true }],
      false,
    ],
    [{ type: "waitForMovement" }, ["waitForMovement"], true],
    [
      { type: "setEventLocation", target, x: 1, y: 2, direction: "west" },
      ["setEventLocation", target, 1, 2, "west"],
      false,
    ],
    [{ type: "jumpToPosition", target, x: 1, y: 2 }, ["jumpToPosition", target, 1, 2], true],
    [{ type: "eraseEvent" }, ["eraseEvent", "own-event"], false],
    [{ type: "eraseEvent", eventId: "other" }, ["eraseEvent", "other"], false],
    [{ type: "changeTransparency", target, opacity: 0 }, ["changeTransparency", target, 0], false],
    [{ type: "changePlayerFollowers", visible: false }, ["changePlayerFollowers", false], false],
    [{ type: "gatherFollowers" }, ["gatherFollowers"], true],
    [{ type: "transferPlayer", mapId: "m", x: 1, y: 2 }, ["transferPlayer", "m", 1, 2], true],
    [{ type: "startBattle", enemyIds: ["e"], battleMode: "on-map" }, ["startBattle", ["e"], "on-map"], true],
    [{ type: "openShop", title: "T", itemIds: ["i"] }, ["openShop", "T", ["i"]], true],
    [{ type: "saveGame", slot: 4 }, ["saveGame", 4], true],
    [{ type: "gameOver" }, ["gameOver"], true],
    [{ type: "returnToTitle" }, ["returnToTitle"], true],
    [{ type: "enableSave", enabled: false }, ["setSaveEnabled", false], false],
    [{ type: "enableMenu", enabled: false }, ["setMenuEnabled", false], false],
    [{ type: "startTimer", seconds: 9 }, ["startTimer", 9], false],
    [{ type: "stopTimer" }, ["stopTimer"], false],
  ];

/**
 * A timer callback runs only after the promise callbacks that are already queued, and those that
 * they queue in turn. Awaiting this lets the interpreter get as far as it can without the host's
 * answer.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));
/**
 * Follows the command under test. Setting the switch makes the interpreter call `onSwitchChanged`,
 * and that call is the sign that the event has moved on.
 */
const afterwards: EventCommand = { type: "setSwitch", switchId: "afterwards", value: true };

describe("host commands", () => {
  it.each(HANDED_OVER)("calls the game for %j", async (input, call, waits) => {
    // The promise's executor runs at once, so `finish` already resolves `pending` when the host is
    // built below. The empty function only gives the variable a value until then.
    let finish = (_?: unknown) => {};
    const pending = new Promise((resolve) => {
      finish = resolve;
    });
    // Replaces just the function that the row expects to be called, whose name is the first entry
    // of `call`. The call is still recorded, but its promise stays open until `finish`.
    const { host, calls } = createRecordingHost({ [call[0] as string]: () => pending });
    // Not awaited yet, because a command that waits would block here forever. Parsing fills in
    // omitted fields: a bare `tintScreen` arrives as "#000000", 0.5 and 400, so the rows depend on
    // the schema's defaults too.
    const run = new EventInterpreter(createEventState(), [], host).run(
      [EventCommandSchema.parse(input), afterwards],
      "own-event",
    );
    await settled();
    // Looks at the first call, so a row also fails if the interpreter calls another host function
    // before the expected one.
    expect(calls[0]).toEqual(call);
    // The answer is still open. If the event waits, `afterwards` can't have run yet; if it doesn't
    // wait, the switch has already been set.
    expect(calls.some(([member]) => member === "onSwitchChanged")).toBe(!waits);
    finish();
    await run;
    // These two commands end the event, so `afterwards` doesn't run even once their promise has
    // resolved.
    const ends = input.type === "gameOver" || input.type === "returnToTitle";
    expect(calls.some(([member]) => member === "onSwitchChanged")).toBe(!ends);
  });

  it("waits until all movement has ended if a move route has to be completed", async () => {
    const { host, calls } = createRecordingHost();
    // `repeat` is left out and has to default to false here, since the event doesn't wait for a
    // repeating route. The table's row with `repeat: true` covers that other case.
    const route = EventCommandSchema.parse({ type: "setMoveRoute", target, steps, waitForCompletion: true });
    await new EventInterpreter(createEventState(), [], host).run([route]);
    // `setMoveRoute` itself returns nothing to wait for, so the waiting shows up as a second call,
    // after the route has been handed over.
    expect(calls.map(([member]) => member)).toEqual(["setMoveRoute", "waitForMovement"]);
  });

  it("continues if the host has no functions", async () => {
    // The two commands that end the event are filtered out, or `afterwards` at the end of the list
    // would not be reached.
    const commands = HANDED_OVER.filter(([{ type }]) => type !== "gameOver" && type !== "returnToTitle").map(
      ([command]) => EventCommandSchema.parse(command),
    );
    const state = await new EventInterpreter(createEventState()).run([...commands, afterwards]);
    expect(state.switches).toEqual({ afterwards: true });
    // The table contains a `numberInput` for the variable `v`. Without an answer the variable
    // stays unset; it doesn't become 0.
    expect(state.variables).toEqual({});
  });

  it.each([
    ["", []],
    ["Rolf", [["changeName", "a", "Rolf"]]],
  ])("renames an actor to the player's input: %j", async (typed, expected) => {
    const { host, calls } = createRecordingHost({ promptName: async () => typed });
    await new EventInterpreter(createEventState(), [], host).run([
      { type: "nameInput", actorId: "a", maximumLength: 9 },
    ]);
    // The first call is the prompt itself, so the slice leaves only the renaming, if there was
    // one.
    expect(calls.slice(1)).toEqual(expected as HostCall[]);
  });

  it("continues if a command fails in the background", async () => {
    // An unhandled rejection would fail this test file.
    const { host } = createRecordingHost({ playJingle: () => Promise.reject(new Error("No such sound.")) });
    // With `waitForCompletion: false` the rejected promise goes through `waitIfAsked`, which
    // swallows the failure. If the event waited, the same rejection would make the run fail.
    const jingle = EventCommandSchema.parse({ type: "playMe", assetId: "a", waitForCompletion: false });
    const state = await new EventInterpreter(createEventState(), [], host).run([jingle, afterwards]);
    // Keeps the test going long enough for an unhandled rejection to be noticed while it still
    // runs.
    await settled();
    expect(state.switches).toEqual({ afterwards: true });
  });

  it("rejects if the game can't run a command, and keeps earlier changes", async () => {
    const { host } = createRecordingHost({ openShop: () => Promise.reject(new Error("No such shop.")) });
    // Kept in a variable because a rejected run returns no state. The interpreter changes this
    // object directly, so the test can inspect it afterwards.
    const state = createEventState();
    const commands: EventCommand[] = [
      { type: "giveItem", itemId: "i", amount: 1 },
      { type: "openShop", title: "T", itemIds: ["i"] },
      afterwards,
    ];
    await expect(new EventInterpreter(state, [], host).run(commands)).rejects.toThrow("No such shop.");
    // A failure undoes nothing: the item given before the shop stays in the inventory. The switch
    // is missing because the run stopped before `afterwards`.
    expect(state).toMatchObject({ inventory: { i: 1 }, switches: {} });
  });
});
