import { config } from '@/config';
import { GrowingReply } from '@/render/gallery/GrowingReply';
import NotFound from '../+not-found';

export default __DEV__ || config.developerPages ? GrowingReply : NotFound;
