import type { Point } from "@halvane/shared/model/identifiers";

/** The plan shows at least this many tiles to each side. */
const LEAST_REACH = 2;

/** Where the members of a group stand, in tiles around the place that they are measured from. */
export function FormationPlan({ points }: { points: readonly Point[] }) {
  const reach = Math.ceil(
    Math.max(LEAST_REACH, ...points.flatMap(({ x, y }) => [Math.abs(x), Math.abs(y)])) + 0.5,
  );
  const lines = Array.from({ length: 2 * reach + 1 }, (_, index) => index - reach);
  return (
    <svg
      className="formation-plan"
      viewBox={`${-reach} ${-reach} ${2 * reach} ${2 * reach}`}
      role="img"
      aria-label="Formation seen from above"
    >
      {lines.map((line) => (
        <path key={line} d={`M${line} ${-reach}V${reach}M${-reach} ${line}H${reach}`} />
      ))}
      {points.map(({ x, y }, index) => (
        <g key={index} transform={`translate(${x} ${y}) scale(${reach / 9})`}>
          <circle r="1" />
          <text y="0.4">{index + 1}</text>
        </g>
      ))}
    </svg>
  );
}
