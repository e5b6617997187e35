import { Hono } from 'hono';
import type { ApiEnv } from '../core/http';
import type { Service } from '../core/service';
import { signInRoutes } from './signIn';

export const accountRoutes = (service: Service) => new Hono<ApiEnv>().route('/', signInRoutes(service));
