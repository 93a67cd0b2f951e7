const platformOf = (caller) => caller?.platform;

/** Syntax that Chrome 84 and Safari 14 can't read, besides what Expo itself rewrites for browsers. */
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
