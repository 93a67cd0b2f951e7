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

// What packages bring along and the web app never uses, as [who asks for it, what is asked for]: people
// would pay to load it. A screen that needs one of these after all gets `undefined` for it.
const UNUSED = [
  // Messages in fifty languages, as the app's rules have their own.
  ['zod/', /^\.\.\/locales\/index\.js$/],
  // Translating rules to and from other forms, and into code.
  ['zod/', /\/((to-|from-)?json-schema(-\w+)?|compile)\.js$/],
  // Finding phone numbers in texts.
  ['libphonenumber-js/', /\/((find|search)\w*Numbers\w*|PhoneNumberMatcher)\.js$/],
  // Kinds of navigation other than the stack, its headers (screens draw their own) with their
  // colour tools, and previews of links, which only iPhones show.
  [
    'expo-router/',
    /\/(layouts\/Tabs|createBottomTabNavigator|BottomTabBar|BottomTabView|Sitemap)$/,
  ],
  ['expo-router/', /\/Header(SearchBar|BackButton)?$|^color$|\/(LinkWithPreview|HrefPreview)$/],
  [
    'expo-router/build/exports.js',
    /\/(standard-navigation|useSitemap|useScrollToTop|useRoutePath)$/,
  ],
  ['expo-router/build/react-navigation/core/index.js', /\/StaticNavigation$/],
  [
    'expo-router/build/react-navigation/elements/index.js',
    /\/(Badge|Button|HeaderButton|HeaderTitle|Label|Lazy|MissingIcon|PlatformPressable)$/,
  ],
  [
    'expo-router/build/react-navigation/native/index.js',
    /\/(createStaticNavigation|Link|NavigationContainer|ServerContainer|useLink(Props|To)|useRoutePath|useScrollToTop)$/,
  ],
  ['expo-router/build/react-navigation/routers/index.js', /\/(Drawer|Tab)Router$/],
  // Components that the app has its own forms of, or none.
  [
    'react-native-web/',
    /\/(Touchable\w*|CheckBox|Switch|ProgressBar|Picker|Button|ImageBackground)$/,
  ],
  // What no package asks for here. The app's own code names each component's module by itself.
  [
    'react-native-web/dist/index.js',
    /\/(FlatList|SectionList|VirtualizedList|KeyboardAvoidingView|Modal|Alert|PanResponder|Share)$/,
  ],
  ['react-native-web/dist/vendor/react-native/Animated/', /\/Animated(FlatList|SectionList)$/],
  // Components inside translated texts.
  ['react-i18next/', /\/(Icu)?Trans(WithoutContext)?\.js$/],
  // Analytics tables in the storage service.
  ['@supabase/storage-js/', /^iceberg-js$/],
];

const isUnused = (name, asker) =>
  UNUSED.some(([asking, asked]) => asked.test(name) && asker.includes(`/node_modules/${asking}`));

config.resolver.resolveRequest = (context, name, platform) => {
  if (platform === 'web') {
    if (isUnused(name, context.originModulePath)) return { type: 'empty' };
    if (name === config.transformer.asyncRequireModulePath && !context.dev) {
      return { type: 'sourceFile', filePath: `${__dirname}/src/shell/import-part.ts` };
    }
  }
  return context.resolveRequest(context, name, platform);
};

// The bundler puts all that two screens share into one file: `local/code-files.ts` makes better ones.
const serialize = config.serializer.customSerializer;
config.serializer.customSerializer = async (entry, runtime, graph, options) => {
  const built = await serialize(entry, runtime, graph, options);
  if (graph.transformOptions.platform !== 'web' || !options.serializerOptions?.splitChunks) {
    return built;
  }
  const { makeArtifacts } = require('tsx/cjs/api').require('./local/code-files.ts', __filename);
  return { ...built, artifacts: makeArtifacts(built.artifacts, graph, entry, options) };
};

module.exports = config;
