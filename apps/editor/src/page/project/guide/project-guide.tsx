import { useRef } from "react";
import { Button } from "../../form/button";
import { platformKeys } from "../../form/command-key";
import { Icon, type IconName } from "../../form/icon";
import { useEditorStore } from "../../store/editor-store";
import { openingMap, toolTab } from "../../store/workspace-tabs";
import { useScrollMemory } from "../../view-state/scroll-memory";
import "./project-guide.css";

interface Task {
  icon: IconName;
  title: string;
  description: string;
  detail: string;
  open: () => void;
}

const store = useEditorStore.getState;

/** The first steps of making a game, each with a button that opens its tool. */
export function ProjectGuide() {
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  const guide = useRef<HTMLDivElement>(null);
  useScrollMemory(guide, "guide");
  if (!bundle) return null;
  const { manifest, maps, database, animations } = bundle;
  const eventCount = maps.reduce((count, map) => count + map.events.length, 0);

  const tasks: Task[] = [
    {
      icon: "world",
      title: "Shape your world",
      description: "Paint terrain, place a ready-made room, and add places to explore.",
      detail: `${maps.length} maps`,
      open: () => store().setMap(openingMap(bundle)!.id),
    },
    {
      icon: "sword",
      title: "Make combat feel right",
      description: "Start with a sword slash or bow shot. Tune timing, reach, and impact.",
      detail: `${database.skills.length} skills`,
      open: () => store().setDatabaseCategory("skills"),
    },
    {
      icon: "spark",
      title: "Bring characters to life",
      description: "Choose a hero, assign animations, and define the party’s abilities.",
      detail: `${database.actors.length} actors`,
      open: () => store().setDatabaseCategory("actors"),
    },
    {
      icon: "event",
      title: "Tell a story",
      description: "Build conversations, treasure chests, choices, and map transitions.",
      detail: `${eventCount} map events`,
      open: () => store().openTab(toolTab("events")),
    },
    {
      icon: "image",
      title: "Direct the art",
      description: "Preview sprite motion, edit frames, and align combat hitboxes.",
      detail: `${animations.length} animation clips`,
      open: () => store().openTab(toolTab("animation")),
    },
    {
      icon: "panel",
      title: "Design the interface",
      description: "Arrange your HUD and game menus, then see them in playtest.",
      detail: "Visual screen editor",
      open: () => store().openTab(toolTab("gui")),
    },
  ];

  return (
    <div ref={guide} className="project-guide stack">
      <header className="stack">
        <span className="eyebrow">Your workshop</span>
        <h1>{manifest.projectName}</h1>
        <p>A world to explore. A battle to master. Start with one small, playable adventure.</p>
        <p className="muted">
          Play at any time with <kbd>{platformKeys("F6")}</kbd> · Find any tool with{" "}
          <kbd>{platformKeys("Ctrl K")}</kbd>
        </p>
      </header>
      <div className="guide-tasks">
        {tasks.map(({ icon, title, description, detail, open }, index) => (
          <button key={title} type="button" className="guide-task stack" onClick={open}>
            <span className="guide-task-number">0{index + 1}</span>
            <Icon name={icon} size={25} />
            <strong>{title}</strong>
            <span className="muted">{description}</span>
            <small>
              {detail} <span aria-hidden="true">↗</span>
            </small>
          </button>
        ))}
      </div>
      <footer>
        <p>
          <strong>Your first playable loop</strong>
          Paint a clearing → add an enemy → assign a sword and a ranged skill to your actor → playtest →
          validate → Build Game.
        </p>
        <Button onClick={() => store().openTab(toolTab("validation"))}>Check project</Button>
      </footer>
    </div>
  );
}
