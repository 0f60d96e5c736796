export function InspectorHeading({ type, name }: { type: string; name: string }) {
  return (
    <header className="inspector-heading">
      <span className="eyebrow">{type}</span>
      <strong className="ellipsis">{name}</strong>
    </header>
  );
}
