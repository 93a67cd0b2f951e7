const { execFileSync } = require('node:child_process');
const { getDefaultConfig } = require('expo/metro-config');

execFileSync(process.execPath, [`${__dirname}/scripts/generate.mjs`], { stdio: 'inherit' });

// So Gradle calls for the code of an app that is to be installed.
if (process.argv.includes('export:embed') && process.env.NODE_ENV === 'production') {
  execFileSync(process.execPath, [`${__dirname}/scripts/required-settings.mjs`], {
    stdio: 'inherit',
  });
}

const config = getDefaultConfig(__dirname);

config.resolver.assetExts.push('woff2');

// What packages bring along and the web app never uses, as [package, module]: people would pay to
// load it.
const UNUSED = [
  // Messages in fifty languages (40 kB compressed); the app's rules have their own.
  ['zod', /^\.\.\/locales\/index\.js$/],
  // Kinds of navigation other than the stack, its headers (screens draw their own) with their
  // colour tools, and previews of links, which only iPhones show.
  ['expo-router', /\/(layouts\/Tabs|createBottomTabNavigator|BottomTabBar|BottomTabView|Sitemap)$/],
  ['expo-router', /\/Header(SearchBar|BackButton)?$|^color$|\/LinkWithPreview$/],
  // Components that the app has its own forms of, or none.
  [
    'react-native-web',
    /\/(Touchable\w*|CheckBox|Switch|ProgressBar|Picker|Button|ImageBackground)$/,
  ],
  // Components inside translated texts.
  ['react-i18next', /\/(Icu)?Trans(WithoutContext)?\.js$/],
  // Analytics tables in the storage service.
  ['@supabase/storage-js', /^iceberg-js$/],
];

config.resolver.resolveRequest = (context, name, platform) =>
  platform === 'web' &&
  UNUSED.some(
    ([owner, module]) =>
      module.test(name) && context.originModulePath.includes(`/node_modules/${owner}/`),
  )
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
