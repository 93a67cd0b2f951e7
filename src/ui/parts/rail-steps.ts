/** Where a rail that scrolls sideways stands. */
export interface RailPosition {
  offset: number;
  contentWidth: number;
  visibleWidth: number;
}

const EDGE_MARGIN = 4;

export const railStep = (rail: RailPosition) => Math.max(0.8 * rail.visibleWidth, 200);

export const railEnds = ({ offset, contentWidth, visibleWidth }: RailPosition) => ({
  canScrollLeft: offset > EDGE_MARGIN,
  canScrollRight: offset < contentWidth - visibleWidth - EDGE_MARGIN,
});
