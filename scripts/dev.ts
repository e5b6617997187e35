import { runBesideService } from './besideService';

/** Runs the app in the browser with fast refresh. */
process.argv.push('--web');
runBesideService('start', 'localhost');
