import type { GamepadFrame, PadDirection } from "../../input/gamepad-input";

export interface MenuScreen {
  id: string;
  title: string;
  element: HTMLElement;
  /** false: the game goes on under the screen. */
  blocking?: boolean;
  onOpen?: () => void;
  onClose?: () => void;
  /** The screen above has closed. */
  onResume?: () => void;
  /** True: the screen has dealt with the cancel itself. */
  onCancel?: () => boolean;
}

/** The in-game menus, one over the other. None can be opened yet. */
export class MenuStack {
  constructor(_root: HTMLElement) {}

  get isBlocking(): boolean {
    return false;
  }

  get depth(): number {
    return 0;
  }

  get top(): MenuScreen | undefined {
    return undefined;
  }

  isOpen(_id: string): boolean {
    return false;
  }

  push(_screen: MenuScreen): void {}

  pop(): boolean {
    return false;
  }

  closeAll(): void {}

  moveCursor(_direction: PadDirection): void {}

  cancel(): void {}

  handleGamepad(_frame: GamepadFrame): void {}

  destroy(): void {}
}
