const { execFileSync } = require('node:child_process');
const { getDefaultConfig } = require('expo/metro-config');

execFileSync(process.execPath, [`${__dirname}/scripts/icons.mjs`], { stdio: 'inherit' });

const config = getDefaultConfig(__dirname);

config.resolver.assetExts.push('woff2');

// zod brings its messages in fifty languages (40 kB compressed); the app's rules have their own.
config.resolver.resolveRequest = (context, name, platform) =>
  name === '../locales/index.js' && context.originModulePath.includes('/node_modules/zod/')
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
