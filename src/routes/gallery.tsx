import { config } from '@/config';
import { FeatureGallery } from '@/shell/gallery/FeatureGallery';
import NotFound from './+not-found';

export default __DEV__ || config.developerPages ? FeatureGallery : NotFound;
