import { expect, it } from 'vitest';
import { layOutTour } from './tour-layout';

const phone = { width: 360, height: 800 };

it('puts the bubble above a control of the lower half, within the screen', () => {
  const { light, bubble, arrow } = layOutTour(
    { x: 300, y: 700, width: 56, height: 56 },
    phone,
    150,
  );
  expect(light).toEqual({ cx: 328, cy: 728, radius: 36 });
  expect(bubble).toEqual({ left: 16, top: 728 - 36 - 15 - 150, width: 328 });
  expect(arrow).toMatchObject({ left: 328 - 16 - 14, bottom: -7 });
});

it('puts it below a control of the upper half, with the arrow off its corner', () => {
  const { bubble, arrow } = layOutTour({ x: 0, y: 10, width: 20, height: 20 }, phone, 150);
  expect(bubble).toEqual({ left: 16, top: 20 + 18 + 15, width: 328 });
  expect(arrow).toMatchObject({ left: 16, top: -7 });
});
