const DAY = 1440;

export const AUTOMATION_CYCLE_PRESETS = [
  { key: 'oneDay', minutes: DAY },
  { key: 'threeDays', minutes: 3 * DAY },
  { key: 'oneWeek', minutes: 7 * DAY },
  { key: 'oneMonth', minutes: 30 * DAY },
] as const;

/** In minutes. */
export const SHORTEST_CYCLE = 15;
export const LONGEST_CYCLE = 90 * DAY;

export const isCycle = (minutes: number) => minutes >= SHORTEST_CYCLE && minutes <= LONGEST_CYCLE;

/** What stays of a typed number of minutes. */
export const typedMinutes = (text: string) => text.replace(/[^0-9]/g, '').slice(0, 6);

const UNITS = [
  ['automationCycleMonths', 30 * DAY],
  ['automationCycleWeeks', 7 * DAY],
  ['automationCycleDays', DAY],
  ['automationCycleHours', 60],
  ['automationCycleMinutesUnit', 1],
] as const;

/** A cycle in the largest unit that it is whole in. */
export function cycleIn(minutes: number) {
  const [key, size] = UNITS.find(([, unit]) => minutes % unit === 0)!;
  return { key, count: minutes / size };
}
