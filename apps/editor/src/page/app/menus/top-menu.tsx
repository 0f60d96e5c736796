import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { platformKeys } from "../../form/command-key";
import { useEditorStore } from "../../store/editor-store";
import { ACTIONS, type Action, isEnabled } from "../actions";
import { MENUS, type Menu, SEPARATOR } from "./menus";
import "./top-menu.css";

export function TopMenu() {
  const projectTitle = useEditorStore((state) => state.openedProject?.bundle.manifest.projectName);
  const folder = useEditorStore((state) => state.openedProject?.rootPath);
  const dirty = useEditorStore((state) => state.dirty);

  return (
    <header className="top-menu row">
      <span className="brand row" role="img" aria-label={ENGINE_NAME}>
        <span className="brand-mark" />
        <strong>{ENGINE_NAME}</strong>
      </span>
      <MenuBar />
      <span className="project-title row">
        <span className="ellipsis" title={`${projectTitle}\n${folder}`}>
          {projectTitle}
        </span>
        {dirty && (
          <span className="unsaved-mark" title="Unsaved changes" role="img" aria-label="Unsaved changes">
            ●
          </span>
        )}
      </span>
    </header>
  );
}

function MenuBar() {
  const [openMenu, setOpenMenu] = useState<string | null>(null);
  const bar = useRef<HTMLElement>(null);
  /** True if the open menu was opened by hovering: the next press on its button then keeps it open. */
  const followedPointer = useRef(false);
  const focusBefore = useRef<Element | null>(null);

  useEffect(() => {
    if (!openMenu) return;
    const closeFromOutside = (event: PointerEvent) => {
      if (bar.current?.contains(event.target as Node)) return;
      // Only closes the menu: the press must not paint on the map behind it.
      event.stopPropagation();
      setOpenMenu(null);
    };
    window.addEventListener("pointerdown", closeFromOutside, { capture: true });
    return () => window.removeEventListener("pointerdown", closeFromOutside, { capture: true });
  }, [openMenu]);

  function open(label: string) {
    if (!openMenu) focusBefore.current = document.activeElement;
    setOpenMenu(label);
  }

  /** Closes the menu and restores the focus, so that a dialog opened from the menu can restore it too. */
  function close() {
    setOpenMenu(null);
    (document.activeElement as HTMLElement | null)?.blur();
    (focusBefore.current as HTMLElement | null)?.focus({ preventScroll: true });
  }

  function press(label: string) {
    if (openMenu === label && !followedPointer.current) return close();
    followedPointer.current = false;
    open(label);
  }

  function followPointer(label: string) {
    if (!openMenu || openMenu === label) return;
    followedPointer.current = true;
    open(label);
  }

  function moveByKey(event: KeyboardEvent) {
    if (event.key === "Escape" && openMenu) {
      // Marks the key as handled, so that it doesn't clear the selection on the map as well.
      event.preventDefault();
      return close();
    }
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (!step) return;
    const buttons = [...(bar.current?.querySelectorAll<HTMLElement>(".menu-button") ?? [])];
    const from = openMenu
      ? MENUS.findIndex((menu) => menu.label === openMenu)
      : buttons.indexOf(document.activeElement as HTMLElement);
    const next = (from + step + MENUS.length) % MENUS.length;
    if (openMenu) open(MENUS[next]!.label);
    else buttons[next]?.focus();
  }

  return (
    <nav
      ref={bar}
      aria-label="Application menu"
      onKeyDown={moveByKey}
      onBlur={({ relatedTarget }) => {
        if (relatedTarget && !bar.current?.contains(relatedTarget)) setOpenMenu(null);
      }}
    >
      {MENUS.map((menu) => (
        <div key={menu.label} className="menu">
          <button
            type="button"
            className="menu-button"
            aria-haspopup="menu"
            aria-expanded={openMenu === menu.label}
            // Keeps the focus in the editor until the menu takes it.
            onMouseDown={(event) => event.preventDefault()}
            onPointerEnter={() => followPointer(menu.label)}
            onClick={() => press(menu.label)}
            onKeyDown={({ key }) => key === "ArrowDown" && open(menu.label)}
          >
            {menu.label}
          </button>
          {openMenu === menu.label && <OpenMenu menu={menu} onClose={close} />}
        </div>
      ))}
    </nav>
  );
}

function OpenMenu({ menu, onClose }: { menu: Menu; onClose: () => void }) {
  const list = useRef<HTMLDivElement>(null);

  function moveByKey(event: KeyboardEvent) {
    if (event.key !== "ArrowUp" && event.key !== "ArrowDown") return;
    event.preventDefault();
    const items = [...(list.current?.querySelectorAll<HTMLElement>("button:enabled") ?? [])];
    const focused = items.indexOf(document.activeElement as HTMLElement);
    const next = event.key === "ArrowDown" ? focused + 1 : Math.max(focused, 0) - 1;
    items.at(next % items.length)?.focus();
  }

  useEffect(() => {
    list.current?.focus();
  }, []);

  return (
    <div
      ref={list}
      className="menu-list"
      role="menu"
      aria-label={menu.label}
      tabIndex={-1}
      onKeyDown={moveByKey}
    >
      {menu.items.map((id, index) =>
        id === SEPARATOR ? <hr key={index} /> : <MenuItem key={id} action={ACTIONS[id]} onClose={onClose} />,
      )}
    </div>
  );
}

function MenuItem({ action, onClose }: { action: Action; onClose: () => void }) {
  return (
    <button
      type="button"
      role="menuitem"
      className="menu-item"
      disabled={!isEnabled(action)}
      title={isEnabled(action) ? undefined : action.note && platformKeys(action.note)}
      onClick={() => {
        onClose();
        action.run();
      }}
    >
      {action.label}
      {action.shortcut && <span className="menu-shortcut">{platformKeys(action.shortcut)}</span>}
    </button>
  );
}
