import type { EventCommand, EventCommandType } from "../model/commands";

/** Groups of commands that the game treats alike. A command can be in several. */
type Trait =
  /** A door stays closed if its event has only commands of this kind. */
  | "dialogue"
  /**
   * A message written by the author. If it's next to a command that gives an item, the game doesn't announce the
   * item.
   */
  | "message"
  /** The player should see this command, so it waits until the screen transition has ended. */
  | "visible"
  /** If one of these follows a transfer to another map, the cutscene continues there. */
  | "cutscene";

const TRAITS: Readonly<Record<EventCommandType, readonly Trait[]>> = {
  showChoices: ["visible", "cutscene"],
  conditional: ["cutscene"],
  loop: ["cutscene"],
  whileLoop: ["cutscene"],
  showText: ["dialogue", "message", "visible", "cutscene"],
  wait: ["visible", "cutscene"],
  label: [],
  jumpToLabel: [],
  breakLoop: [],
  exitEvent: [],
  callCommonEvent: ["cutscene"],
  setSwitch: [],
  setSelfSwitch: [],
  setVariable: [],
  giveItem: [],
  removeItem: [],
  useItem: [],
  startQuest: [],
  completeQuest: [],
  changePlayerFollowers: [],
  gatherFollowers: [],
  changeGold: [],
  removeActor: [],
  addActor: [],
  restoreParty: [],
  startBattle: ["cutscene"],
  openShop: ["visible"],
  saveGame: [],
  enableSave: [],
  enableMenu: [],
  gameOver: [],
  returnToTitle: [],
  nameInput: ["visible"],
  numberInput: ["visible"],
  startTimer: [],
  stopTimer: [],
  comment: [],
  changeHp: [],
  changeMp: [],
  changeStats: [],
  changeEquipment: [],
  changeSkills: [],
  changeName: [],
  changeActorGraphic: [],
  forceAction: [],
  changeStatusEffect: [],
  fullRecover: [],
  changeLevel: [],
  changeExperience: [],
  transferPlayer: ["cutscene"],
  changeParallax: [],
  changeMapTile: [],
  setMoveRoute: ["cutscene"],
  waitForMovement: ["cutscene"],
  setEventLocation: [],
  jumpToPosition: ["cutscene"],
  eraseEvent: [],
  changeTransparency: ["cutscene"],
  fadeOut: [],
  fadeIn: ["visible"],
  tintScreen: [],
  flashScreen: ["visible"],
  shakeScreen: ["visible"],
  scrollingText: ["message", "visible", "cutscene"],
  scrollMap: ["visible", "cutscene"],
  setWeather: [],
  setTimeOfDay: [],
  showPicture: ["cutscene"],
  movePicture: ["visible", "cutscene"],
  erasePicture: [],
  setCameraZoom: ["cutscene"],
  setCameraTarget: ["cutscene"],
  lockCameraToRegion: [],
  playBgm: [],
  fadeBgm: [],
  stopBgm: [],
  saveBgm: [],
  resumeBgm: [],
  playBgs: [],
  fadeBgs: [],
  playMe: [],
  playSound: [],
};

export const hasTrait = ({ type }: EventCommand, trait: Trait) => TRAITS[type].includes(trait);
