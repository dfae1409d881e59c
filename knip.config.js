/** Reports what nobody uses. What stays for screens to come says so: `@public`, with its purpose. */
export default {
  // Nothing opens these yet: what tells a build for the stores, and the return to a screen after a sign-in.
  entry: ['src/environments/environment.ts', 'src/app/data/links/recovery-position.ts'],
  ignoreExportsUsedInFile: true,
  // Some records are read with the same fields by several screens, each under its own name.
  exclude: ['duplicates'],
  ignoreDependencies: [
    // The parts behind `@ionic/angular`, which brings the version that fits.
    '@ionic/core',
  ],
};
