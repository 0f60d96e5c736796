import { ENGINE_NAME, ENGINE_VERSION } from "@halvane/shared/model/engine";
import { useState } from "react";
import verdantCover from "../../assets/cover.png";
import { FailureNotice } from "../../form/failure-notice";
import { Icon, type IconName } from "../../form/icon";
import { createSampleProject, openOtherProject, useProjectRequests } from "../opening/project-requests";
import { HELP_TOPICS, HelpDialog, type HelpTopic } from "./help-dialogs";
import { RecentProjects } from "./recent-projects";
import "./welcome-screen.css";

/** The screen while no project is open. */
export function WelcomeScreen({ onCreate }: { onCreate: () => void }) {
  const [topic, setTopic] = useState<HelpTopic | null>(null);
  return (
    <main className="welcome">
      <section className="welcome-brand">
        <img src={verdantCover} alt="" />
        <div className="welcome-title">
          <span className="eyebrow">Your world. Your adventure.</span>
          <h1>{ENGINE_NAME}</h1>
          <p>Shape a world, bring its characters to life, and make every sword swing feel right.</p>
          <small className="muted">The action RPG workshop · v{ENGINE_VERSION}</small>
        </div>
      </section>
      <StartActions onCreate={onCreate} />
      <RecentProjects />
      <nav className="welcome-links stack" aria-label="Help and settings">
        {HELP_TOPICS.map((name) => (
          <button type="button" key={name} className="list-item" onClick={() => setTopic(name)}>
            {name}
          </button>
        ))}
      </nav>
      {topic && <HelpDialog topic={topic} onClose={() => setTopic(null)} />}
    </main>
  );
}

function StartActions({ onCreate }: { onCreate: () => void }) {
  const { busy, error } = useProjectRequests();
  return (
    <section className="welcome-start stack" aria-label="Start">
      <div className="start-cards stack">
        <StartCard
          primary
          icon="plus"
          title="Create New Project"
          text="Guided setup for a playable project"
          onClick={onCreate}
        />
        <StartCard
          icon="folder"
          title="Open Existing Project"
          text="Select a project.halv file"
          onClick={openOtherProject}
        />
        <StartCard
          icon="play"
          title="Open Sample Project"
          text="Create a safe editable copy"
          onClick={createSampleProject}
        />
      </div>
      {busy && (
        <p className="muted" role="status">
          Working: {busy}…
        </p>
      )}
      <FailureNotice title="Could not complete the request">{error}</FailureNotice>
    </section>
  );
}

interface StartCardProps {
  icon: IconName;
  title: string;
  text: string;
  primary?: boolean;
  onClick: () => void;
}

function StartCard({ icon, title, text, primary, onClick }: StartCardProps) {
  const isBusy = useProjectRequests(({ busy }) => busy !== null);
  return (
    <button
      type="button"
      className={`start-card ${primary ? "primary" : ""}`}
      disabled={isBusy}
      onClick={onClick}
    >
      <span className="start-icon">
        <Icon name={icon} size={24} />
      </span>
      <span>
        <strong>{title}</strong>
        <small>{text}</small>
      </span>
    </button>
  );
}
