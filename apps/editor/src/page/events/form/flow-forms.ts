import type { EventCommandType } from "@halvane/shared/model/commands";
import { ACTOR_FIELD } from "./actor-fields";
import { CHOICES_FIELD, CONDITION_FIELDS, KEPT_CONDITION_FIELD, THEN_FIELD } from "./branch-fields";
import type { CommandFormPlans } from "./command-form-types";
import { choice, flag, mainRecord, note, number, onOff, THIS_OR_OTHER_EVENT, text } from "./form-field";
import { LOOP_BODY_FIELD } from "./loop-body";
import { PORTRAIT_FIELD } from "./portrait-field";
import { LINES_FIELD, VARIABLE_CHANGE_FIELDS } from "./value-fields";

const LABEL_HELP = "Jumps can only reach a label in the same command list.";
const READ_BY_QUESTS = note(
  'A quest can wait for this variable with "Reach variable value". A larger value reaches it, too.',
);
const STOPS_HERE = note("Nothing after this command runs — the event stops here.");

/** Messages, and the commands that steer an event and remember things. */
export const FLOW_FORMS = {
  showText: {
    blank: { speaker: "", text: "" },
    fields: [
      text("speaker", "Speaker name"),
      { ...text("text", "Dialogue text", { rows: 5, required: true }), focused: true },
      PORTRAIT_FIELD,
    ],
  },
  showChoices: {
    blank: {
      prompt: "Choose:",
      choices: [
        { text: "Yes", commands: [] },
        { text: "No", commands: [] },
      ],
    },
    fields: [text("prompt", "Prompt"), CHOICES_FIELD, note("What follows a choice can't be written here.")],
  },
  scrollingText: {
    blank: { lines: [] },
    fields: [LINES_FIELD, number("speed", "Speed (lines per second)", { step: 0.1 })],
  },
  comment: { blank: { text: "" }, fields: [text("text", "Comment", { rows: 4 })] },

  setSwitch: {
    blank: { switchId: "", value: true },
    fields: [
      mainRecord("switchId", "Switch", "switches", {
        help: "New ones are made in the Database, under Switches.",
      }),
      onOff("value", "Value"),
    ],
  },
  setVariable: {
    blank: { variableId: "", operation: "set", value: 0 },
    fields: [...VARIABLE_CHANGE_FIELDS, READ_BY_QUESTS],
  },
  setSelfSwitch: {
    blank: { key: "A", value: true },
    fields: [
      THIS_OR_OTHER_EVENT,
      choice(
        "key",
        "Self switch",
        ["A", "B", "C", "D"].map((letter) => [letter, letter] as const),
        "New pages can't ask for it: use Set Switch.",
      ),
      flag("value", "Turn it ON"),
    ],
  },

  conditional: {
    blank: {
      condition: { type: "switch", switchId: "", value: true },
      thenCommands: [{ type: "showText", speaker: "", text: "" }],
      elseCommands: [],
    },
    fields: [...CONDITION_FIELDS, THEN_FIELD],
  },
  loop: {
    blank: { commands: [], maximumIterations: 10 },
    fields: [
      number("maximumIterations", "Maximum iterations", {
        help: "At most 1000, or 2000 commands in all.",
        isCut: true,
      }),
      LOOP_BODY_FIELD,
    ],
  },
  whileLoop: {
    blank: {
      condition: { type: "switch", switchId: "", value: true },
      commands: [],
    },
    fields: [
      KEPT_CONDITION_FIELD,
      number("maximumIterations", "Maximum iterations", {
        help: "A safety limit. A condition that never goes false is how an event hangs the game.",
      }),
      note(({ edited }) =>
        edited?.type === "whileLoop"
          ? `Condition and ${edited.commands.length} command(s) kept.`
          : "The condition and body are edited in the loop editor.",
      ),
    ],
  },
  wait: { blank: { durationMs: 500 }, fields: [number("durationMs", "Duration (milliseconds)")] },
  label: {
    blank: { name: "" },
    fields: [text("name", "Label name", { required: true, help: LABEL_HELP })],
  },
  jumpToLabel: {
    blank: { name: "" },
    fields: [text("name", "Label name", { required: true, help: LABEL_HELP })],
  },
  breakLoop: { blank: {} },
  exitEvent: { blank: {} },
  callCommonEvent: {
    blank: { commonEventId: "" },
    fields: [mainRecord("commonEventId", "Common event", "commonEvents")],
  },

  enableSave: { blank: { enabled: false }, fields: [flag("enabled", "Saving is allowed")] },
  enableMenu: { blank: { enabled: false }, fields: [flag("enabled", "The menu is allowed")] },
  gameOver: { blank: {}, fields: [STOPS_HERE] },
  returnToTitle: { blank: {}, fields: [STOPS_HERE] },
  nameInput: {
    blank: { actorId: "" },
    fields: [
      ACTOR_FIELD,
      number("maximumLength", "Maximum length"),
      note("Menus and fights show the name. Messages can't say it."),
    ],
  },
  numberInput: {
    blank: { variableId: "" },
    fields: [mainRecord("variableId", "Variable", "variables"), number("digits", "Digits"), READ_BY_QUESTS],
  },
  startTimer: {
    blank: { seconds: 1 },
    fields: [
      number("seconds", "Seconds"),
      note("Players see no countdown, and nothing that can be written here reacts to its end."),
    ],
  },
  stopTimer: { blank: {} },
  saveGame: {
    blank: { slot: 1 },
    fields: [
      // The player can load only from the slots that the project has.
      number("slot", "Save slot (0 is the first slot)", { most: ({ saveSlots }) => saveSlots.length - 1 }),
    ],
  },
} satisfies Partial<CommandFormPlans<EventCommandType>>;
