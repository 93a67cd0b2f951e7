const platformOf = (caller) => caller?.platform;

/** Syntax newer than that of 2020, besides what Expo itself rewrites for browsers. */
const forOldBrowsers = {
  plugins: [
    ['@babel/plugin-transform-class-properties', { loose: true }],
    '@babel/plugin-transform-logical-assignment-operators',
  ],
};

module.exports = (api) => ({
  // The last one runs first.
  presets: [...(api.caller(platformOf) === 'web' ? [forOldBrowsers] : []), 'babel-preset-expo'],
});
