import Phaser from "phaser";

/** How everything is written that belongs to the picture of the game: small, and on whatever the map shows there. */
export const LETTERING = {
  fontFamily: '"Halvane Figures", "Alegreya Sans", sans-serif',
  fontStyle: "bold",
  stroke: "#1a0f0a",
  strokeThickness: 3,
} as const satisfies Phaser.Types.GameObjects.Text.TextStyle;

const SHIPPED = ['500 16px "Alegreya Sans"', '700 16px "Alegreya Sans"', '700 16px "Halvane Figures"'];
/** A font is read for the sake of a letter that it has. */
const SAMPLE = "A0";

/** Keeps the game from starting without its letters: what is drawn with others would stay as it is. */
export class LettersFile extends Phaser.Loader.File {
  constructor(loader: Phaser.Loader.LoaderPlugin) {
    super(loader, { type: "font", key: "letters", cache: loader.cacheManager.text });
  }

  override load(): void {
    this.state = Phaser.Loader.FILE_LOADING;
    // The game can be played with the letters of the machine.
    void Promise.allSettled(SHIPPED.map((font) => document.fonts.load(font, SAMPLE))).then(() => {
      this.state = Phaser.Loader.FILE_LOADED;
      this.loader.nextFile(this, true);
    });
  }

  override onProcess(): void {
    this.onProcessComplete();
  }

  override addToCache(): void {}
}
