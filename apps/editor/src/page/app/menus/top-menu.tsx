import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { useEditorStore } from "../../store/editor-store";
import { ACTIONS, type Action, isEnabled } from "../actions";
import { MENUS, type Menu, SEPARATOR } from "./menus";
import "./top-menu.css";

export function TopMenu() {
  const [openMenu, setOpenMenu] = useState<string | null>(null);
  const bar = useRef<HTMLElement>(null);
  const projectTitle = useEditorStore((state) => state.openedProject?.bundle.manifest.projectName);
  const dirty = useEditorStore((state) => state.dirty);

  useEffect(() => {
    const closeFromOutside = (event: PointerEvent) => {
      if (!bar.current?.contains(event.target as Node)) setOpenMenu(null);
    };
    window.addEventListener("pointerdown", closeFromOutside);
    return () => window.removeEventListener("pointerdown", closeFromOutside);
  }, []);

  function moveByKey(event: KeyboardEvent) {
    const menus = [...(bar.current?.querySelectorAll<HTMLElement>(".menu-button") ?? [])];
    const index = MENUS.findIndex((menu) => menu.label === openMenu);
    if (event.key === "Escape") {
      menus[index]?.focus();
      setOpenMenu(null);
    }
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (!step) return;
    const from = index >= 0 ? index : menus.indexOf(document.activeElement as HTMLElement);
    const next = (from + step + menus.length) % menus.length;
    menus[next]?.focus();
    if (openMenu) setOpenMenu(MENUS[next]!.label);
  }

  return (
    <header className="top-menu" ref={bar}>
      <span className="brand" role="img" aria-label={ENGINE_NAME}>
        <span className="brand-mark" />
        <strong>{ENGINE_NAME}</strong>
      </span>
      <nav aria-label="Application menu" onKeyDown={moveByKey}>
        {MENUS.map((menu) => (
          <div key={menu.label} className="menu">
            <button
              type="button"
              className="menu-button"
              aria-haspopup="menu"
              aria-expanded={openMenu === menu.label}
              onClick={() => setOpenMenu(openMenu === menu.label ? null : menu.label)}
            >
              {menu.label}
            </button>
            {openMenu === menu.label && <OpenMenu menu={menu} onClose={() => setOpenMenu(null)} />}
          </div>
        ))}
      </nav>
      <span className="project-title">
        <span className="ellipsis">{projectTitle}</span>
        {dirty && (
          <span className="unsaved-mark" title="Unsaved changes" role="img" aria-label="Unsaved changes">
            ●
          </span>
        )}
      </span>
    </header>
  );
}

function OpenMenu({ menu, onClose }: { menu: Menu; onClose: () => void }) {
  const list = useRef<HTMLDivElement>(null);

  function moveByKey(event: KeyboardEvent) {
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key];
    if (!step) return;
    event.preventDefault();
    const items = [...(list.current?.querySelectorAll<HTMLElement>("button:enabled") ?? [])];
    const next = items.indexOf(document.activeElement as HTMLElement) + step;
    items[(next + items.length) % items.length]?.focus();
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
      title={action.note}
      onClick={() => {
        onClose();
        action.run();
      }}
    >
      {action.label}
      {action.shortcut && <span className="menu-shortcut">{action.shortcut}</span>}
    </button>
  );
}
