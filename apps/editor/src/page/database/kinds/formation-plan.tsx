import type { Point } from "@halvane/shared/model/identifiers";

/** The plan shows at least this many tiles to each side. */
const LEAST_REACH = 2;

/** With more grid lines than this, only every second or third line is drawn, and so on. */
const MOST_LINES_TO_A_SIDE = 20;

/** Draws the positions of the members in tiles, relative to the leader or to the place of the encounter. */
export function FormationPlan({ points }: { points: readonly Point[] }) {
  const reach = Math.ceil(
    Math.max(LEAST_REACH, ...points.flatMap(({ x, y }) => [Math.abs(x), Math.abs(y)])) + 0.5,
  );
  const lines = gridLines(reach);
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

/** The positions of the grid lines: one for each tile, or fewer if they would be too dense. */
export function gridLines(reach: number): number[] {
  const step = Math.ceil(reach / MOST_LINES_TO_A_SIDE);
  const toASide = Math.floor(reach / step);
  return Array.from({ length: 2 * toASide + 1 }, (_, index) => (index - toASide) * step);
}
