import { clamp } from '@/ui/clamp';

/** Points of rail per degree. */
export const RAIL_SCALE = 5.5;

const MINOR_STEP = 2;
const MAJOR_STEP = 10;
const DEAD_ZONE_DEGREES = 1;
const LABEL_MARGIN = 20;

export interface RailTick {
  degrees: number;
  /** Centre of the tick, from the rail's left edge. */
  x: number;
  isMajor: boolean;
  isLabelled: boolean;
}

/** The ticks in sight and a little beyond; the drawn value lies under the rail's middle. */
export function railTicks(value: number, minimum: number, maximum: number, width: number) {
  const halfSpan = width > 0 ? width / 2 / RAIL_SCALE : 0;
  const first = Math.max(minimum, Math.ceil(value - halfSpan - MINOR_STEP));
  const last = Math.min(maximum, Math.floor(value + halfSpan + MINOR_STEP));
  const ticks: RailTick[] = [];
  for (let degrees = first; degrees <= last; degrees += 1) {
    const isEnd = Math.abs(degrees) === maximum;
    if (degrees % MINOR_STEP !== 0 && !isEnd) continue;
    const x = width / 2 + (degrees - value) * RAIL_SCALE;
    const isMajor = degrees % MAJOR_STEP === 0 || isEnd;
    const isLabelled = isMajor && x >= LABEL_MARGIN && x <= width - LABEL_MARGIN;
    ticks.push({ degrees, x, isMajor, isLabelled });
  }
  return ticks;
}

/** Whole degrees; level within one degree. */
export function snapAngle(degrees: number, minimum: number, maximum: number) {
  const whole = clamp(Math.round(degrees), minimum, maximum);
  return Math.abs(whole) <= DEAD_ZONE_DEGREES ? 0 : whole;
}

/** One step of a key or a screen reader; from level it leaps over the dead zone. */
export function stepAngle(value: number, direction: 1 | -1, minimum: number, maximum: number) {
  const step = value === 0 ? DEAD_ZONE_DEGREES + 1 : 1;
  return snapAngle(value + direction * step, minimum, maximum);
}

interface SliderRange {
  minimum: number;
  maximum: number;
  step: number;
}

export function sliderFraction(value: number, { minimum, maximum }: SliderRange) {
  if (maximum === minimum) return 0;
  return clamp((value - minimum) / (maximum - minimum), 0, 1);
}

/** The value on the step grid under a touch at `x` on a track of this width. */
export function sliderValueAt(x: number, width: number, { minimum, maximum, step }: SliderRange) {
  const value = minimum + (clamp(x, 0, width) / width) * (maximum - minimum);
  return Math.round(value / step) * step;
}

export function stepSlider(
  value: number,
  direction: 1 | -1,
  { minimum, maximum, step }: SliderRange,
) {
  return clamp(value + direction * step, minimum, maximum);
}
