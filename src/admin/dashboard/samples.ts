// What the dashboard shows where nothing is counted yet. Its notice says which figures these are.

export const CASES = { open: 5, resolved: 32, escalated: 2, dismissed: 9, hoursToResolve: 6 };

export const TODAY = { resolutionRate: 0.72, open: 4, resolved: 9 };

export const PRIORITIES = [
  { priority: 3, count: 1, tone: 'danger' },
  { priority: 2, count: 2, tone: 'warning' },
  { priority: 1, count: 1, tone: 'info' },
] as const;

/** Posts, reports and reviews of each day, Monday first. */
export const WEEK = [
  [30, 4, 6],
  [34, 3, 5],
  [28, 6, 4],
  [36, 2, 7],
  [44, 5, 9],
  [50, 3, 10],
  [22, 1, 3],
] as const;

export const GROWTH = { points: [180, 210, 205, 240, 260, 255, 300], trend: 18 };

export const ROLES = [
  { key: 'superAdmin', share: 0.12 },
  { key: 'moderationLead', share: 0.25 },
  { key: 'moderator', share: 0.5 },
  { key: 'support', share: 0.12 },
] as const;

/** How many minutes ago each sentence of the recent activity happened. */
export const ACTIVITY_MINUTES = [5, 120, 1440, 2880];

export const UPCOMING = [
  { priority: 3, minutes: 10 },
  { priority: 1, minutes: 40 },
  { priority: 2, minutes: 180 },
];
