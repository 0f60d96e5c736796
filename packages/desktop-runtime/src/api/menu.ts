/** Does nothing: the browser has its own menus, also in text fields. */
export class Menu {
  static buildFromTemplate(_template: object[]): Menu {
    return new Menu();
  }

  static setApplicationMenu(_menu: Menu | null): void {}

  popup(): void {}
}
