const { execFileSync } = require('node:child_process');
const { getDefaultConfig } = require('expo/metro-config');

execFileSync(process.execPath, [`${__dirname}/scripts/icons.mjs`], { stdio: 'inherit' });

module.exports = getDefaultConfig(__dirname);
