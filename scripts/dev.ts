import { runBesideService } from './besideService';

/** The app in the browser with fast refresh. */
process.argv.push('--web');
runBesideService('start', 'localhost');
