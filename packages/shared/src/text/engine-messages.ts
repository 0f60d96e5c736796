/** A text shown by the running game: its key, its English text and the module that shows it. */
export interface EngineMessage {
  readonly key: string;
  /** A template. Names in braces are replaced when the text is shown. */
  readonly source: string;
  /** The module's path from the repository root, without its extension. */
  readonly file: string;
}

/** Texts by key, for each module of the runtime. */
const TEXTS_BY_MODULE: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  "core/runtime-text": {
    // No longer shown, but projects may have translations of it.
    "menu.pause.items": "Items",
  },
  "saves/saved-games": {
    "game.save.forgottenInAWeek":
      "Safari deletes saves after a week without playing. Games started from the Dock or Home Screen keep theirs.",
    "game.save.forgottenInFrame":
      "This browser deletes saves here when closed. Open the game in its own tab.",
    "game.save.notKept": "This browser can't save here.",
    "game.save.notKeptInFrame": "This browser can't save here. Open the game in its own tab.",
    "game.save.slotFromNewerVersion": "saved by a newer version ({version})",
    "game.save.slotUnreadable": "the file could not be read",
  },
  "scenes/battle/game-over": {
    "game.gameOver.continueFromSlot": "Continue from slot {slot}",
  },
  "scenes/battle/player-actions": {
    "game.combat.noDirectionalProjectile": "{name} has no directional projectile equipped.",
  },
  "scenes/battle/player-defense": {
    "game.combat.parried": "Parry! Counter now.",
  },
  "scenes/events/party-commands": {
    "game.party.joined": "{name} joined the party!",
  },
  "scenes/events/talk-commands": {
    "game.prompt.enterName": "Enter a name",
    "game.prompt.enterNumber": "Enter a number",
  },
  "scenes/received-items": {
    "event.gift": "Received {item}.",
    "event.gifts": "Received {count} × {item}.",
  },
  "scenes/hud": {
    "game.battle.fleeing": "Fleeing {bar}",
    "game.battle.holdPadToFlee": "Hold R3 (right stick click) to flee",
    "game.battle.holdToFlee": "Hold {key} to flee",
    "game.battle.noEscape": "No escape",
    "game.hud.controls":
      "Move {move}/Arrows · Shift run · Space attack · {ranged} ranged · {dodge} dodge · {guard} guard · Tab switch",
    "game.hud.statuses": "Status: {names}",
    "game.hud.vitals": "{name}  HP {hp}/{maxHp}  MP {mp}/{maxMp}",
    "game.hud.vitalsInCombat": "{name}  HP {hp}/{maxHp}  MP {mp}/{maxMp} • COMBAT",
  },
  "scenes/item-use": {
    "game.item.used": "{actor} used {item}.",
  },
  "scenes/menus/pause-menu": {
    "game.pause.equip": "Equip",
    "game.pause.items": "Items",
    "game.pause.keepPlaying": "Keep playing",
    "game.pause.load": "Load",
    "game.pause.options": "Options",
    "game.pause.partyMember": "{name} Lv{level} {hp}/{maxHp} HP",
    "game.pause.quests": "Quests",
    "game.pause.returnToTitle": "Return to Title",
    "game.pause.save": "Save",
    "game.pause.skills": "Skills",
    "game.pause.status": "Status",
    "game.pause.titleQuestion": "Return to Title?",
    "game.pause.unsavedIsLost": "Unsaved progress is lost.",
  },
  "scenes/party": {
    "game.party.nowControlling": "Now controlling {name}.",
  },
  "scenes/quests": {
    "game.quest.completed": "Quest complete: {name} (+{currency} currency)",
    "game.quest.completedUnpaid": "Quest complete: {name}",
  },
  "scenes/graphics-lost": {
    "game.picture.lost": "The graphics failed. Press Escape and save, then reload the page.",
  },
  "scenes/save-slots": {
    "game.load.failed": "Could not load the save.",
    "game.load.loaded": "Loaded slot {slot}.",
    "game.load.slotCorrupt":
      "Save slot {slot} was corrupted and could not be loaded; a backup copy was kept.",
    "game.load.slotEmpty": "That save slot is empty.",
    "game.load.slotTooNew":
      "Save slot {slot} was created by a newer version of the engine and cannot be loaded.",
    "game.save.saved": "Saved to slot {slot}.",
    "game.save.writeFailed": "The save could not be written; the previous save is still intact.",
  },
  "scenes/system-callbacks": {
    "game.plugin.disabledAfterFailure":
      "{plugin} failed on {hook} and has been switched off for this session: {message}",
  },
  "scenes/unsaved-progress": {
    "game.load.unsavedIsLost": "Unsaved progress is lost. Press again to load.",
  },
  "standalone/failure-screen": {
    "fatal.suggestion": "Verify the exported game files or build again from the editor.",
    "fatal.title": "The game could not start",
  },
  "standalone/load-project": {
    "fatal.invalidProject": "The project data is missing or invalid.",
    "fatal.projectRequestFailed": "Project data request failed with status {status}.",
  },
  "standalone/title-panels": {
    "title.controls.attack": "Melee / ranged",
    "title.controls.attackKeys": "Space or {attack} / {ranged}",
    "title.controls.defend": "Dodge / guard",
    "title.controls.defendKeys": "{dodge} / hold {guard}",
    "title.controls.interact": "Interact / quick items",
    "title.controls.interactKeys": "{interact} or Enter / 1–4",
    "title.controls.menu": "Pause / switch party",
    "title.controls.menuKeys": "Esc or {menu} / Tab",
    "title.controls.move": "Move / run",
    "title.controls.moveKeys": "{move} or arrows / Shift",
    "title.optionsPanel.language": "Language",
    "title.optionsPanel.masterVolume": "Master volume",
    "title.optionsPanel.musicVolume": "Music volume",
    "title.optionsPanel.sfxVolume": "Sound effects volume",
    "title.optionsPanel.title": "Options",
    "title.panel.back": "Back",
    "title.quitPanel.body":
      "You can safely close this window or browser tab. No project data is transmitted.",
    "title.quitPanel.title": "Quit game",
  },
  "standalone/title-screen": {
    "title.byline": "by {developer}",
    "title.continue": "Continue",
    "title.eyebrow": "A {engine} game",
    "title.newGame": "New Game",
    "title.options": "Options",
    "title.quit": "Quit",
  },
  "standalone/title-warnings": {
    "title.needsKeys": "You need a keyboard or gamepad to walk.",
    "title.unknownPad":
      "This gamepad isn't recognized. Switch it to Xbox mode (XInput), or start the game from Steam or in another browser.",
  },
  "systems/battle/battle-outcome": {
    "battle.victory.currency": "Victory! +{currency} currency",
    "battle.victory.experience": "Victory! +{experience} EXP",
    "battle.victory.rewards": "Victory! +{experience} EXP, +{currency} currency",
    "battle.victory.unrewarded": "Victory!",
  },
  "systems/battle/battle-system": {
    "battle.error.noControlledActor": "Controlled actor does not exist.",
    "battle.error.noValidEnemies": "This encounter has no valid enemies.",
    "battle.start.arena": "Arena battle started",
    "battle.start.onMap": "On-map battle started",
  },
  "systems/battle/enemy-ai": {
    "battle.boss.phaseTwo": "{name} — Phase 2",
  },
  "systems/battle/escape-attempts": {
    "battle.escape.failed": "Could not get away!",
    "battle.escape.forbidden": "There is no escape from this.",
    "battle.escape.succeeded": "Escaped!",
  },
  "systems/battle/experience-awards": {
    "battle.levelUp.plain": "{name} reached level {level}!",
    "battle.levelUp.withSkills": "{name} reached level {level} and learned {skills}!",
  },
  "systems/events/running/event-runs": {
    "event.error.unknown": "The event could not run.",
  },
  "systems/events/event-system": {
    "event.error.missingCommonEvent": 'Common event "{id}" does not exist.',
  },
  "systems/followers/follower-damage": {
    "battle.memberFallen": "{name} has fallen.",
  },
  "ui/menus/controller-help": {
    "controller.attack": "Melee / ranged",
    "controller.attackButtons": "Square / Triangle (Xbox X / Y)",
    "controller.connect":
      "Connect your controller by USB or Bluetooth, then press a button while the game is focused. Supports PS5 DualSense and standard browser gamepads.",
    "controller.defend": "Dodge / guard",
    "controller.defendButtons": "Circle / hold L1 (Xbox B / LB)",
    "controller.interact": "Interact / confirm",
    "controller.interactButtons": "Cross (Xbox A)",
    "controller.menu": "Menu / back",
    "controller.menuButtons": "Options (outside battle) / Circle (Xbox Menu / B)",
    "controller.move": "Move / run",
    "controller.moveButtons": "Left stick or D-pad / hold L3 (left stick click)",
    "controller.navigate": "Menu navigation / adjust values",
    "controller.navigateButtons": "Stick or D-pad up/down / left/right",
    "controller.party": "Switch party / flee",
    "controller.partyButtons": "R1 / hold R3 (Xbox RB / right stick click)",
    "controller.quick": "Quick items 1 / 2 / 3 / 4",
    "controller.quickButtons": "Hold L2 + D-pad up / right / down / left (Xbox LT)",
    "controller.title": "Controllers",
  },
  "ui/menus/equip-choices": {
    "menu.equip.noStatChange": "no stat change",
  },
  "ui/menus/equip-screen": {
    "menu.equip.alreadyEquipped": "equipped",
    "menu.equip.noSlots": "This game defines no equipment slots.",
    "menu.equip.nothingEquipped": "nothing equipped",
    "menu.equip.optimize": "Optimize",
    "menu.equip.pickerLabel": "{slot} choices",
    "menu.equip.removeAll": "Remove All",
    "menu.equip.removeChoice": "(remove)",
    "menu.equip.slotEmpty": "empty",
    "menu.equip.title": "Equip",
    "menu.equip.totals":
      "{name} Lv{level} · HP {maxHp} · ATK {attack} · DEF {defense} · MAT {magicAttack} · AGI {agility}",
  },
  "ui/menus/inventory-screen": {
    "menu.inventory.actionsLabel": "{name} actions",
    "menu.inventory.discard": "Discard",
    "menu.inventory.discardRefused": "{name} cannot be discarded.",
    "menu.inventory.discarded": "Discarded {name}.",
    "menu.inventory.empty": "Nothing here.",
    "menu.inventory.footer": "{name}: {hp} HP, {mp} MP · Escape or {key} closes",
    "menu.inventory.hotbarBind": "Bind {slot}",
    "menu.inventory.hotbarBound": "{name} bound to quick-use {slot}.",
    "menu.inventory.hotbarCleared": "Cleared quick-use slot {slot}.",
    "menu.inventory.hotbarUnbind": "Unbind {slot}",
    "menu.inventory.stackCount": "x{count}",
    "menu.inventory.tab.armor": "Armor",
    "menu.inventory.tab.consumable": "Items",
    "menu.inventory.tab.key": "Key",
    "menu.inventory.tab.material": "Materials",
    "menu.inventory.tab.quest": "Quest",
    "menu.inventory.tab.weapon": "Weapons",
    "menu.inventory.title": "Items",
    "menu.inventory.use": "Use on {name}",
  },
  "ui/menus/menu-widgets": {
    "menu.common.tabWithCount": "{label} ({count})",
  },
  "ui/menus/options-screen": {
    "menu.options.accessibility": "Accessibility",
    "menu.options.ambienceVolume": "Ambience volume",
    "menu.options.audio": "Audio",
    "menu.options.footer": "Settings apply immediately and are remembered.",
    "menu.options.highContrast": "High contrast",
    "menu.options.highContrastHelp": "Stronger borders and brighter text in menus.",
    "menu.options.instantText": "Instant text",
    "menu.options.instantTextHelp": "Show each line in full immediately.",
    "menu.options.interfaceScale": "Interface scale",
    "menu.options.interfaceScaleValue": "{value}x",
    "menu.options.jingleVolume": "Fanfare volume",
    "menu.options.masterVolume": "Master volume",
    "menu.options.musicVolume": "Music volume",
    "menu.options.restoreDefaults": "Restore this game's defaults",
    "menu.options.screenFlashes": "Screen flashes",
    "menu.options.screenShake": "Screen shake",
    "menu.options.sfxVolume": "Sound effects volume",
    "menu.options.textSpeed": "Text speed",
    "menu.options.textSpeedInstant": "instant",
    "menu.options.textSpeedRate": "{value} chars/sec",
    "menu.options.title": "Options",
    "menu.options.valueOff": "off",
  },
  "ui/menus/party-switcher": {
    "menu.common.partySwitcherLabel": "Party member",
  },
  "ui/menus/pause-menu": {
    "menu.pause.title": "Paused",
  },
  "ui/menus/quest-log-screen": {
    "menu.quests.completedOfTotal": "{done} of {total} quests completed",
    "menu.quests.emptyActive": "No quests underway.",
    "menu.quests.emptyComplete": "No completed quests.",
    "menu.quests.emptyFailed": "No failed quests.",
    "menu.quests.hiddenMany": "{count} objectives not yet revealed.",
    "menu.quests.hiddenOne": "{count} objective not yet revealed.",
    "menu.quests.objectiveOptional": "{objective} (optional)",
    "menu.quests.objectivesDone": "{done}/{total} objectives",
    "menu.quests.rewardCurrency": "{amount} currency",
    "menu.quests.rewardExperience": "{amount} EXP",
    "menu.quests.rewards": "Rewards",
    "menu.quests.tabActive": "Active",
    "menu.quests.tabComplete": "Completed",
    "menu.quests.tabFailed": "Failed",
    "menu.quests.title": "Quests",
  },
  "ui/menus/save-load-screen": {
    "menu.save.hotkeyLoad": "F9 also loads slot 1.",
    "menu.save.hotkeySave": "F5 also saves to slot 1.",
    "menu.save.nothingSaved": "Nothing saved here.",
    "menu.save.overwriteCancel": "Keep",
    "menu.save.overwriteConfirm": "Overwrite",
    "menu.save.overwritePrompt": "Overwrite slot {number}?",
    "menu.save.slot": "Slot {number}",
    "menu.save.slotDamaged": "Damaged — {reason}",
    "menu.save.slotEmpty": "Empty",
    "menu.save.titleLoad": "Load Game",
    "menu.save.titleSave": "Save Game",
  },
  "ui/menus/skills-screen": {
    "menu.skills.actionsLabel": "{skill} actions",
    "menu.skills.bindingAutomatic": "{skill} (automatic)",
    "menu.skills.bindingNone": "nothing",
    "menu.skills.boundKeyMelee": "Space / Square / X",
    "menu.skills.boundKeyRanged": "{key} / Triangle / Y",
    "menu.skills.clearBinding": "Clear {slot}",
    "menu.skills.cooldownNone": "no cooldown",
    "menu.skills.cooldownSeconds": "{seconds}s cooldown",
    "menu.skills.costFree": "no cost",
    "menu.skills.costMp": "{cost} MP",
    "menu.skills.createBinding": "Bind to {slot}",
    "menu.skills.empty": "No skills learned yet.",
    "menu.skills.footerActor": "{name} Lv{level}",
    "menu.skills.learnedMany": "{count} skills learned",
    "menu.skills.learnedOne": "{count} skill learned",
    "menu.skills.range": "range {range}",
    "menu.skills.slotMelee": "Melee: Space / Square (Xbox X)",
    "menu.skills.slotRanged": "Ranged: {key} / Triangle (Xbox Y)",
    "menu.skills.title": "Skills",
  },
  "ui/menus/stat-changes": {
    "menu.equip.stat.agility": "AGI",
    "menu.equip.stat.attack": "ATK",
    "menu.equip.stat.criticalChance": "CRT",
    "menu.equip.stat.criticalDamage": "CDM",
    "menu.equip.stat.defense": "DEF",
    "menu.equip.stat.magicAttack": "MAT",
    "menu.equip.stat.magicDefense": "MDF",
    "menu.equip.stat.maxHp": "HP",
    "menu.equip.stat.maxMp": "MP",
    "menu.equip.stat.movementSpeed": "SPD",
  },
  "ui/menus/status-screen": {
    "menu.status.equipment": "Equipment",
    "menu.status.experienceAtCap": "EXP {experience} — maximum level",
    "menu.status.experienceToNext": "EXP {experience} · {remaining} to level {level}",
    "menu.status.footerTotalExperience": "Total EXP earned at this level: {total}",
    "menu.status.level": "Level {level}",
    "menu.status.noStatusEffects": "None.",
    "menu.status.portraitAlt": "{name} portrait",
    "menu.status.progressBarLabel": "Progress to level {level}",
    "menu.status.statAgility": "Agility",
    "menu.status.statAttack": "Attack",
    "menu.status.statCriticalDamage": "Critical Damage",
    "menu.status.statCriticalRate": "Critical Rate",
    "menu.status.statDefense": "Defense",
    "menu.status.statMagicAttack": "Magic Attack",
    "menu.status.statMagicDefense": "Magic Defense",
    "menu.status.statMaxHp": "Max HP",
    "menu.status.statMaxMp": "Max MP",
    "menu.status.statMoveSpeed": "Move Speed",
    "menu.status.statusActive": "active",
    "menu.status.statusEffects": "Status effects",
    "menu.status.statusRemaining": "{seconds}s",
    "menu.status.title": "Status",
    "menu.status.vitals": "HP {hp}/{maxHp}  ·  MP {mp}/{maxMp}",
  },
  "ui/menus/times": {
    "menu.save.playTimeHours": "{hours}h {minutes}m",
    "menu.save.playTimeMinutes": "{minutes}m",
  },
  "ui/overlays/dialogue-box": {
    "ui.dialogue.continue": "Continue",
    "ui.dialogue.portraitAlt": "{speaker} portrait",
    "ui.dialogue.portraitAltUnnamed": "Dialogue portrait",
  },
  "ui/overlays/game-over-panel": {
    "ui.gameOver.continueFromLastSave": "Continue from last save",
    "ui.gameOver.label": "Game over",
    "ui.gameOver.loadDifferentSave": "Load a different save",
    "ui.gameOver.returnToTitle": "Return to title",
    "ui.gameOver.title": "Game Over",
  },
  "ui/overlays/prompt": {
    "ui.prompt.cancel": "Cancel",
    "ui.prompt.confirm": "OK",
  },
  "ui/overlays/scrolling-text": {
    "ui.scrollingText.label": "Scrolling text",
    "ui.scrollingText.skipHint": "Press Escape or {key} to skip",
  },
  "ui/overlays/shop": {
    "ui.shop.buy": "Buy",
    "ui.shop.close": "Close Shop",
    "ui.shop.currency": "{amount} currency",
  },
};

/** All texts of the running game, sorted by key, for translators. */
export const ENGINE_MESSAGES: readonly EngineMessage[] = Object.entries(TEXTS_BY_MODULE)
  .flatMap(([module, texts]) =>
    Object.entries(texts).map(([key, source]) => ({ key, source, file: `apps/runtime/src/${module}` })),
  )
  .sort((a, b) => (a.key < b.key ? -1 : 1));
