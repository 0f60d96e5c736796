/*
 * Holds the table that decides which drawing an icon gets. The shape name picks an entry, the
 * genre picks one of its four usual pictures, and a word from the item's id can stand for a
 * special picture instead. Each picture is a function that receives an already resolved paint and
 * the genre, and returns a surface. Entries differ mainly in where they pass the tint: to the main
 * material, to an accent, or nowhere, in which case the colors are fixed. Nothing is drawn while
 * the table is built, apart from the small text grids that some pictures stamp on covers and
 * rings.
 */
import type { Paint } from "../../drawing/paints";
import * as arms from "../../icons/arms";
import * as belongings from "../../icons/belongings";
import * as blades from "../../icons/blades";
import * as firearms from "../../icons/firearms";
import * as garments from "../../icons/garments";
import * as gear from "../../icons/gear";
import * as goods from "../../icons/goods";
import * as headgear from "../../icons/headgear";
import * as jewelry from "../../icons/jewelry";
import * as keys from "../../icons/keys";
import * as limbs from "../../icons/limbs";
import * as papers from "../../icons/papers";
import * as provisions from "../../icons/provisions";
import * as remedies from "../../icons/remedies";
import * as shields from "../../icons/shields";
import * as simple from "../../icons/things";
import * as tools from "../../icons/tools";
import * as valuables from "../../icons/valuables";
import * as wear from "../../icons/wear";
import type { Surface } from "../../terrain/surface";
import type { Genre } from "../genre";

/**
 * A function that declares fewer parameters still fits this type, so entries can skip the genre or
 * both values. A bare reference such as `blades.shiv` is handed both values, so a drawing function
 * with a further parameter of its own has to be wrapped in an arrow, or the genre would land in
 * that parameter.
 */
type Picture = (tint: Paint, genre: Genre) => Surface;

/**
 * All four genres are required in `usual`, while `own` and `plain` may be left out. Special words
 * belong to one shape, so the same word can stand for different pictures under two shapes, as
 * "wire" does for rings and ore.
 */
interface Shape {
  /** The default picture in each genre. */
  readonly usual: Readonly<Record<Genre, Picture>>;
  /** Special pictures by a word in the id. They need no emblem. */
  readonly own?: Readonly<Record<string, Picture>>;
  /** Whether the picture needs no emblem, because it already shows the element. */
  readonly plain?: true;
}

/**
 * Lets the table list four pictures by position: fantasy, modern, post-apocalyptic, sci-fi. All
 * four parameters have the same type, so the compiler won't notice two swapped arguments. For the
 * dagger, the third argument makes `blades.shiv` the post-apocalyptic picture.
 */
const usual = (fantasy: Picture, modern: Picture, scrap: Picture, hull: Picture): Shape["usual"] => ({
  fantasy,
  modern,
  "post-apocalyptic": scrap,
  "sci-fi": hull,
});

/**
 * These grids hold one character per cell, and the rows within a grid have equal length. The star
 * serves both the command signet and the post-apocalyptic notebook, so changing it alters both
 * icons.
 */
const STAR = ["..5..", ".555.", "55555", ".555.", "..5.."];
/**
 * Five cells wide and three high, for the fantasy signet ring.
 */
const CROWN = ["5.5.5", "55555", ".555."];
/**
 * Four cells square, for the signet ring in the three genres other than fantasy.
 */
const LETTER = ["5..5", "55.5", "5.55", "5..5"];
/**
 * Marks the cover of the fantasy notebook.
 */
const COIN_SIGN = [".555.", "5.5..", ".555.", "..5.5", ".555."];

/** All shapes that icons can have. */
export const THINGS: Readonly<Record<string, Shape>> = {
  dagger: {
    usual: usual(
      (metal) => arms.blade(28, 4, metal, "steel", "leather"),
      blades.kitchenKnife,
      blades.shiv,
      (metal) => blades.combatKnife(metal),
    ),
    own: {
      "flick-knife": blades.flickKnife,
      "bone-knife": blades.boneKnife,
      // The tint fills the second parameter here, over a fixed "panel" blade, while the usual
      // sci-fi knife passes it first. That second parameter is also why the usual entry is
      // wrapped: as a bare reference, it would receive the genre there.
      vibro: (light) => blades.combatKnife("panel", light),
    },
  },
  blade: {
    usual: usual(
      (metal) => gear.sword(metal, "bark"),
      blades.machete,
      blades.scrapBlade,
      blades.serviceBlade,
    ),
    own: {
      "steel-sword": (metal) => arms.blade(42, 4.4, metal, "gold", "navy"),
      cleaver: blades.cleaver,
      // Ignores the tint, so this blade is drawn with "fire" whatever material the item has.
      plasma: () => blades.beamBlade("fire"),
    },
  },
  greatblade: {
    usual: usual(
      (metal) => arms.blade(44, 7, metal, "iron", "scarlet"),
      tools.sledge,
      tools.scrapSledge,
      () => tools.cuttingTorch("fire"),
    ),
    own: { rune: blades.runeBlade },
  },
  axe: {
    usual: usual(tools.handAxe, () => tools.fireAxe("ruby"), tools.scrapAxe, tools.breachingAxe),
    own: { "war-axe": tools.warAxe, hatchet: () => tools.hatchet("steel"), splitting: tools.splittingAxe },
  },
  polearm: {
    usual: usual(tools.boarSpear, tools.pole, tools.scrapSpear, tools.boardingPike),
    own: { halberd: tools.halberd, rebar: tools.rebarPike },
  },
  staff: {
    plain: true,
    usual: usual(
      (gem) => tools.forkedStaff("obsidian", gem, "gold"),
      tools.baseballBat,
      tools.pipe,
      tools.shockBaton,
    ),
    own: { oak: tools.grownStaff, healer: tools.sunStaff, crowbar: () => tools.crowbar("navy") },
  },
  wand: {
    plain: true,
    usual: usual(
      arms.jewelledWand,
      () => tools.taser("flash"),
      () => tools.cattleProd("flash"),
      tools.shockBaton,
    ),
  },
  bow: {
    usual: usual(() => gear.bow("bark", "navy"), firearms.crossbow, firearms.salvageBow, firearms.crossbow),
    own: { longbow: firearms.longbow },
  },
  firearm: {
    plain: true,
    usual: usual(firearms.pipeGun, firearms.pistol, firearms.pipeGun, (light) =>
      firearms.energyPistol("steel", light),
    ),
    own: {
      revolver: firearms.revolver,
      // Always iron. The scavenged rifle below does take its metal from the tint.
      shotgun: () => firearms.shotgun("iron"),
      "hunting-rifle": () => firearms.rifle("steel"),
      "scavenged-rifle": (metal) => firearms.rifle(metal, "bark", false),
      "flare-launcher": () => firearms.launcher("rust", "fire"),
      // This word is also part of "flare-launcher", so an id with the longer word contains both
      // keys. String keys like these keep their written order, so keep the longer one first for a
      // search that stops at the first hit.
      flare: () => firearms.flareGun("fire"),
      // Shares the launcher drawing with "flare-launcher", but takes its first paint from the tint
      // instead of fixing both.
      slug: (metal) => firearms.launcher(metal, "iron"),
      // The modern default gives the pistol the tint. Here the paint is fixed to "panel".
      sidearm: () => firearms.pistol("panel"),
      // The tint colors the first part only; the second paint stays cyan for every material.
      carbine: (metal) => firearms.carbine(metal, "cyan"),
      // Both paints are fixed, unlike the "cryo" entry, which uses the same drawing.
      laser: () => firearms.projector("gold", "fire"),
      // The tint goes to the second paint and the first stays steel. A "frost" tint resolves to
      // cyan, so the call becomes `projector("steel", "cyan")`.
      cryo: (cold) => firearms.projector("steel", cold),
    },
  },
  shield: {
    usual: usual(
      shields.buckler,
      (metal) => shields.riot(metal, "cyan", shields.lettered),
      shields.carDoor,
      (metal) => shields.riot(metal, "blue", shields.striped),
    ),
    own: {
      // The arrow passes the tint alone and drops the genre.
      kite: (metal) => shields.kite(metal),
      "bin-lid": shields.binLid,
      "plate-shield": shields.roadSign,
      deflector: shields.deflector,
    },
  },
  helm: {
    usual: usual(headgear.nasalHelm, headgear.hardHat, headgear.scrapHelm, headgear.flightHelmet),
    own: {
      "leather-cap": headgear.leatherCap,
      "crash-helmet": () => headgear.crashHelmet("ruby"),
      balaclava: () => headgear.balaclava("night"),
      "gas-hood": headgear.gasMask,
      "crew-cap": () => headgear.cap("navy"),
      sealed: headgear.sealedHelm,
    },
  },
  cuirass: {
    usual: usual(
      (metal) => garments.plateArmor(metal),
      (cloth) => garments.vest(cloth, "bone"),
      garments.scrapPlate,
      (metal) => garments.hardShell(metal, "cyan"),
    ),
    own: {
      jerkin: garments.jerkin,
      mail: garments.chainMail,
      "stab-vest": () => garments.vest("navy", "bone"),
      "hi-vis": () => garments.hiVis("gold"),
      // Passes only the cloth paint on, so the genre never reaches `quilted`.
      padded: (cloth) => garments.quilted(cloth),
      "sealed-suit": (cloth) => garments.suit(cloth, "iron"),
      // The same vest as the modern default, with "ember" in place of "bone" as second paint.
      flak: (cloth) => garments.vest(cloth, "ember"),
      // The sci-fi default with "violet" instead of "cyan"; the metal still follows the tint.
      void: (metal) => garments.hardShell(metal, "violet"),
    },
  },
  robe: {
    usual: usual(
      (cloth) => wear.garment({ cloth, trim: "leather", hem: 30 }),
      garments.hoodie,
      garments.wraps,
      () => garments.jumpsuit("navy", "ember"),
    ),
    own: {
      "mage-robe": (cloth) => wear.garment({ cloth, trim: "steel", hem: 30, open: true }),
      // Fixed to gold, so the item's tint has no effect on this picture.
      raincoat: () => garments.raincoat("gold"),
      "leather-jacket": (leather) => garments.jacket(leather),
      "lab-coat": (cloth) => garments.longCoat(cloth, "steel"),
      // Both "raincoat" and "lab-coat" contain this word, so it stands after them. Moved to the
      // top, it would be met first by a search in key order. It also passes a third paint, which
      // the lab coat leaves out.
      coat: (cloth) => garments.longCoat(cloth, "rust", "moss"),
    },
  },
  boots: {
    usual: usual(
      (leather) => gear.boots(leather, "red"),
      (leather) => limbs.laced(leather, "oak"),
      limbs.bound,
      (metal) => limbs.deckBoots(metal, "ember", false),
    ),
    own: {
      greaves: limbs.greaves,
      trainers: () => limbs.trainers("steel", "red"),
      // Adds a third paint to the laced boots that the modern default doesn't pass.
      tread: (leather) => limbs.laced(leather, "night", "bone"),
      // Swaps the roles of the sci-fi default: the body is fixed to steel, the tint becomes the
      // second paint, and the last flag is on.
      grav: (light) => limbs.deckBoots("steel", light, true),
    },
  },
  gloves: {
    usual: usual(
      (leather) => wear.gloves(leather, "red"),
      (leather) => limbs.workGloves(leather, "navy"),
      (leather) => limbs.mitts(leather, "cream"),
      (leather) => limbs.workGloves(leather, "panel"),
    ),
    own: {
      "plated-gauntlets": (metal) => limbs.gauntlets(metal, "rust"),
      "servo-gauntlets": (metal) => limbs.gauntlets(metal, "night", "cyan"),
      // The two longer gauntlet keys above contain this word, so the general one comes last. The
      // three differ only in the paints after the metal.
      gauntlets: (metal) => limbs.gauntlets(metal, "gold"),
      boxing: () => limbs.boxingGloves("red"),
    },
  },
  cloak: {
    usual: usual(
      (cloth) => garments.mantle(cloth, "gold"),
      () => garments.parka("moss"),
      (cloth) => garments.mantle(cloth, "rust", true),
      (cloth) => garments.poncho(cloth, "ember"),
    ),
    own: {
      // Ignores the tint. The third argument is spelled out as `false` only so that the fourth,
      // "rust", can be given.
      travellers: () => garments.mantle("moss", "gold", false, "rust"),
      "shadow-cloak": (cloth) => garments.mantle(cloth, "violet"),
      // Fixed to teal, while the sci-fi default draws the same poncho in the tint with an extra
      // "ember" paint.
      poncho: () => garments.poncho("teal"),
      "night-cloak": (cloth) => garments.mantle(cloth, "iron", true),
      stealth: (cloth) => garments.drape(cloth, "cyan"),
    },
  },
  ring: {
    usual: usual(
      (metal) => jewelry.band(metal, { stripe: "gold" }),
      (metal) => jewelry.band(metal),
      (metal) => jewelry.band(metal),
      (metal) => jewelry.band(metal, { stripe: "cyan" }),
    ),
    own: {
      "command-signet": (metal) => jewelry.signetRing(metal, "navy", STAR),
      // Also part of "command-signet", which therefore stands above it. This is one of two
      // pictures in the table that read the genre: fantasy gets the crown on ruby, and the other
      // three genres share the letter on "night".
      signet: (metal, genre) =>
        genre === "fantasy"
          ? jewelry.signetRing(metal, "ruby", CROWN)
          : jewelry.signetRing(metal, "night", LETTER),
      // The word only drops the stripe of the fantasy and sci-fi defaults. The metal still comes
      // from the tint, so a "gold" tint gives a gold band.
      silver: (metal) => jewelry.band(metal),
      wire: (metal) => jewelry.band(metal, { rough: true }),
    },
  },
  amulet: {
    plain: true,
    usual: usual(
      (metal) => wear.pendant("violet", metal),
      () => jewelry.badge("bone", "blue"),
      (metal) => jewelry.tags(metal),
      () => jewelry.badge("steel", "ember", "cyan"),
    ),
    own: { warding: wear.glassEye },
  },
  flask: {
    usual: usual(
      remedies.brew,
      (liquid) => remedies.bottle(liquid, "bone", "bone", remedies.CROSS),
      (liquid) => remedies.bottle(liquid, "rust", "sand"),
      (liquid) => remedies.canister("steel", liquid),
    ),
    own: {
      "healing-potion": () => remedies.brew("ruby"),
      "greater-potion": () => remedies.greatFlask("ruby"),
      // The color is fixed, as in most of the special remedies below, so the item's tint matters
      // only in entries that name a parameter.
      phoenix: () => remedies.tear("fire"),
      "first-aid": () => remedies.spray("ruby"),
      painkillers: () => remedies.pills("ember"),
      "energy-drink": () => remedies.can("navy", "gold"),
      adrenaline: () => remedies.syringe("fire"),
      "ice-pack": () => remedies.iceBag("blue"),
      dressing: () => remedies.dressing("bone", "clover"),
      "clean-water": () =>
        remedies.bottle("water", "blue", "bone", ["..3..", ".333.", "33333", ".333."], "blue"),
      // The word "antitox" further down is contained in this one, so this entry has to stay ahead
      // of it for a search in key order.
      antitoxin: (liquid) => remedies.vial(liquid),
      stim: () => remedies.darkTea("cream"),
      salve: () => remedies.tin("clover", "cream"),
      medgel: () => remedies.gelTube("cyan", "blue"),
      "trauma-kit": (light) => remedies.kit("steel", "clover", light),
      // Here the tint is the second paint, in a steel injector. The "revive-shot" uses the same
      // drawing with both paints fixed.
      antitox: (liquid) => remedies.injector("steel", liquid),
      "revive-shot": () => remedies.injector("gold", "fire"),
    },
  },
  food: {
    usual: usual(
      () => provisions.roundLoaf("rust"),
      () => provisions.sandwich("wood"),
      provisions.tinned,
      (paint) => provisions.tray(paint, "ember"),
    ),
    own: {
      "dried-meat": (meat, genre) =>
        genre === "fantasy" ? provisions.driedMeat(meat) : provisions.jerky(meat),
      chocolate: () => provisions.bar("umber", "violet"),
      takeaway: () => provisions.takeaway("red"),
      preserves: () => provisions.preserves("red"),
      protein: () => provisions.block("wheat", "steel", "ember"),
    },
  },
  herb: {
    plain: true,
    usual: usual(
      provisions.bunch,
      (leaf) => provisions.potted(leaf, "rust"),
      provisions.turnip,
      (leaf) => provisions.sample("cyan", provisions.sprig(leaf)),
    ),
    own: {
      moonpetal: provisions.nightFlower,
      weeds: () => provisions.weeds("moss"),
      fungus: (cap) => provisions.fungus(cap),
      // The inner call paints the contents with the tint, and the outer one puts them in the same
      // cyan sample as the sci-fi default, which holds a sprig instead.
      spore: (paint) => provisions.sample("cyan", provisions.spores(paint)),
    },
  },
  pouch: {
    usual: usual(
      goods.pouch,
      belongings.wallet,
      (cloth) => belongings.backpack(cloth, "red"),
      (cloth) => belongings.kitbag(cloth, "cyan"),
    ),
    own: {
      "petrol-bomb": () => belongings.fireBottle("clover", true),
      // The same drawing as "petrol-bomb", but with another paint and the flag off.
      firebottle: () => belongings.fireBottle("rust", false),
      charge: () => belongings.charge("wheat", "red"),
      "tool-bag": () => belongings.toolBag("navy"),
      "tool-kit": () => belongings.toolRoll("moss"),
      "tool-roll": (cloth) => belongings.toolRoll(cloth),
    },
  },
  coin: {
    usual: usual(
      valuables.hoard,
      () => valuables.change(["gold", "steel", "rust"]),
      valuables.punched,
      (metal) => valuables.chip(metal, "cyan"),
    ),
    own: { notes: () => valuables.notes("clover") },
  },
  ore: {
    usual: usual(
      (metal) => goods.ore("panel", metal),
      (metal) => valuables.scrapHeap(metal),
      (metal) => valuables.scrapHeap(metal, "red"),
      (metal) => valuables.scrapHeap(metal, "panel"),
    ),
    own: {
      "iron-ore": () => goods.ore("slab", "rust"),
      // Rings have a "wire" entry too. The two don't clash, because each shape keeps its own
      // words.
      wire: () => valuables.coil("rust"),
      "good-steel": (metal) => valuables.ingots(metal),
      "rare-alloy": () => valuables.cubicOre("steel"),
    },
  },
  gem: {
    plain: true,
    usual: usual(
      simple.gem,
      () => valuables.trinkets("ruby"),
      () => valuables.carBattery("navy", "cyan"),
      (light) => valuables.core(light, "steel"),
    ),
    own: {
      // Keeps the stone ruby even if the item is tinted otherwise.
      ruby: () => valuables.cutStone("ruby"),
      "phone-battery": () => valuables.powerBank("night", "clover"),
      blight: valuables.blightCore,
      "dark-core": (light) => valuables.core(light, "night"),
    },
  },
  key: {
    usual: usual(
      (metal) => keys.oldKey(metal, "crown"),
      (metal) => keys.flatKey(metal, "red"),
      keys.padlockKey,
      (metal) => keys.keycard(metal, "cyan"),
    ),
    own: {
      // The second argument selects the form of the key's head: the fantasy default has "crown",
      // this one "skull", and "deep-key" has "wheel".
      crypt: (bone) => keys.oldKey(bone, "skull"),
      "car-key": () => keys.carKey("night"),
      // Fixes both paints, while the sci-fi default draws the card in the tint with cyan.
      keycard: () => keys.keycard("bone", "ruby"),
      "deep-key": (metal) => keys.oldKey(metal, "wheel"),
      command: (metal) => keys.keyRod(metal, "cyan"),
    },
  },
  scroll: {
    usual: usual(
      (rod) => simple.scroll(rod),
      papers.newspaper,
      (paper) => papers.handbill(paper, "red"),
      () => papers.clipboard("panel", "teal"),
    ),
    own: {
      map: papers.oldMap,
      letter: () => papers.post("bone"),
      // Takes the paper from the tint and fixes only the seal's paint to ruby.
      orders: (paper) => papers.sealed(paper, "ruby"),
      "crew-log": (light) => papers.slate("panel", light, true),
    },
  },
  book: {
    usual: usual(
      (cover) => papers.notebook(cover, "gold", COIN_SIGN),
      () => papers.manual("blue"),
      (cover) => papers.notebook(cover, "red", STAR, "cream"),
      (light) => papers.slate("steel", light),
    ),
    own: { phone: () => papers.phone("night"), grimoire: papers.grimoire, before: papers.pictureBook },
  },
  bone: {
    usual: usual(belongings.oldBones, belongings.oldBones, belongings.oldBones, belongings.oldBones),
    own: { charm: (bone) => belongings.boneCharm(bone, "red"), relic: () => belongings.glassBone("leaf") },
  },
  lantern: {
    plain: true,
    usual: usual(
      belongings.stormLantern,
      () => belongings.flashlight("night", "flame"),
      (metal) => belongings.handLamp(metal, "fire"),
      () => belongings.headlamp("panel", "flash"),
    ),
  },
};
