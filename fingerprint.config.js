module.exports = {
  sourceSkips: [
    // Otherwise installed apps would take no update of the scripts once a newer build exists.
    'ExpoConfigVersions',
    // The library's default, which this list replaces.
    'PackageJsonAndroidAndIosScriptsIfNotContainRun',
  ],
};
