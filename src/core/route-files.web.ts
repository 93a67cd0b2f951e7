/// <reference types="expo/types/metro-require" />
// Layouts come with the app: the router asks for each of them as it starts, and 44 small files are
// slow to fetch on a phone network. A screen's code comes when it is opened.
const layouts = require.context('../routes', true, /_layout\.tsx$/, 'sync');
const screens = require.context(
  '../routes',
  true,
  /^(?!.*(?:_layout|\+native-intent)\.).*\.tsx$/,
  'lazy',
);

const isLayout = new Set(layouts.keys());

export const routeFiles = Object.assign(
  (file: string) => (isLayout.has(file) ? layouts(file) : screens(file)),
  {
    keys: () => [...layouts.keys(), ...screens.keys()].sort(),
    resolve: screens.resolve,
    id: screens.id,
  },
);
