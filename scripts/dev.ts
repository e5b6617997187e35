import { runWithService } from './runWithService';

/** Runs the app in the browser with fast refresh. */
process.argv.push('--web');
runWithService('start', 'localhost');
