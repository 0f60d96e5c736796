import type { EventCommand, EventCommandType } from "../model/commands";

/** How a command affects the player. */
type Trait =
  /** Dialogue. A door whose event only speaks stays closed. */
  | "speaks"
  /**
   * A message written by the author. If it's next to a command that gives an item, the game doesn't announce the
   * item.
   */
  | "tells"
  /** The player should see this command, so it waits until the screen has opened. */
  | "watched"
  /** Continues a scene that has taken the player to another map. */
  | "staged";

const TRAITS: Readonly<Record<EventCommandType, readonly Trait[]>> = {
  showChoices: ["watched", "staged"],
  conditional: ["staged"],
  loop: ["staged"],
  whileLoop: ["staged"],
  showText: ["speaks", "tells", "watched", "staged"],
  wait: ["watched", "staged"],
  label: [],
  jumpToLabel: [],
  breakLoop: [],
  exitEvent: [],
  callCommonEvent: ["staged"],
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
  startBattle: ["staged"],
  openShop: ["watched"],
  saveGame: [],
  enableSave: [],
  enableMenu: [],
  gameOver: [],
  returnToTitle: [],
  nameInput: ["watched"],
  numberInput: ["watched"],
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
  transferPlayer: ["staged"],
  changeParallax: [],
  changeMapTile: [],
  setMoveRoute: ["staged"],
  waitForMovement: ["staged"],
  setEventLocation: [],
  jumpToPosition: ["staged"],
  eraseEvent: [],
  changeTransparency: ["staged"],
  fadeOut: [],
  fadeIn: ["watched"],
  tintScreen: [],
  flashScreen: ["watched"],
  shakeScreen: ["watched"],
  scrollingText: ["tells", "watched", "staged"],
  scrollMap: ["watched", "staged"],
  setWeather: [],
  setTimeOfDay: [],
  showPicture: ["staged"],
  movePicture: ["watched", "staged"],
  erasePicture: [],
  setCameraZoom: ["staged"],
  setCameraTarget: ["staged"],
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
