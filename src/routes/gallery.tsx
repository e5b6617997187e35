import { config } from '@/config';
import { Gallery } from '@/ui/gallery/Gallery';
import NotFound from './+not-found';

export default __DEV__ || config.developerPages ? Gallery : NotFound;
