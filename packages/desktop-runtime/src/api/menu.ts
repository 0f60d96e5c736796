/** Does nothing: the browser has its own menus, including those of text fields. */
export class Menu {
  static buildFromTemplate(_template: object[]): Menu {
    return new Menu();
  }

  static setApplicationMenu(_menu: Menu | null): void {}

  popup(): void {}
}
