// Has the generated Android project sign its releases with our key and count them, and refuse to make one
// that nobody could install, update or send a push to. Gradle reads the settings itself, so that no
// password ends up in a file.
const { withAppBuildGradle } = require('expo/config-plugins');

const SIGNING = `
        release {
            if (System.getenv('ANDROID_KEYSTORE')) {
                storeFile file(System.getenv('ANDROID_KEYSTORE'))
                storePassword System.getenv('ANDROID_KEYSTORE_PASSWORD')
                keyAlias System.getenv('ANDROID_KEY_ALIAS')
                keyPassword System.getenv('ANDROID_KEY_PASSWORD')
            }
        }`;

const REFUSAL = `
gradle.taskGraph.whenReady { graph ->
    if (!graph.allTasks.any { it.project == project && it.name ==~ /(assemble|bundle|package)\\w*Release/ }) return
    def missing = ['ANDROID_VERSION_CODE', 'ANDROID_KEYSTORE', 'ANDROID_KEYSTORE_PASSWORD', 'ANDROID_KEY_ALIAS',
        'ANDROID_KEY_PASSWORD'].findAll { !System.getenv(it) }
    if (!file('google-services.json').exists()) missing << 'GOOGLE_SERVICES_FILE (when the project is generated)'
    if (missing) throw new GradleException("A release needs these settings, see DEPLOYING.md: \${missing.join(', ')}")
    def check = new ProcessBuilder('node', 'scripts/required-settings.mjs', '--android')
        .directory(rootDir.parentFile).redirectErrorStream(true).start()
    def problems = check.inputStream.text
    if (check.waitFor() != 0) throw new GradleException(problems)
}
`;

/** The template's parts that are replaced. Should one be missing, the template has changed. */
const CHANGES = [
  [/versionCode \d+/, `versionCode Integer.parseInt(System.getenv('ANDROID_VERSION_CODE') ?: '1')`],
  [/signingConfigs \{/, `signingConfigs {${SIGNING}`],
  [/(buildTypes \{[\s\S]*?release \{[\s\S]*?signingConfig signingConfigs\.)debug/, '$1release'],
  [/$/, () => REFUSAL],
];

module.exports = (config) =>
  withAppBuildGradle(config, (project) => {
    for (const [part, replacement] of CHANGES) {
      const { contents } = project.modResults;
      if (!part.test(contents)) throw new Error(`The Android template has no ${part} any more.`);
      project.modResults.contents = contents.replace(part, replacement);
    }
    return project;
  });
