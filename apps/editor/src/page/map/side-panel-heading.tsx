export function SidePanelHeading({ eyebrow, title }: { eyebrow: string; title: string }) {
  return (
    <header className="side-panel-heading">
      <span className="eyebrow">{eyebrow}</span>
      <strong className="ellipsis" title={title}>
        {title}
      </strong>
    </header>
  );
}
