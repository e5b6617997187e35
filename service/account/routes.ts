/*
 * Joins the groups of account routes into one Hono app. All are mounted at the root, so they share
 * one set of paths; if two groups declared the same method and path, the one mounted earlier would
 * answer.
 */
import { Hono } from 'hono';
import type { ApiEnv } from '../core/http';
import type { Service } from '../core/service';
import { contactChangeRoutes } from './contactChange';
import { humanCheckRoutes } from './humanCheck';
import { phoneGateRoutes } from './phoneGate';
import { preferenceRoutes } from './preferences';
import { profileRoutes } from './profile';
import { securityRoutes } from './security';
import { signInRoutes } from './signIn';

export const accountRoutes = (service: Service) =>
  new Hono<ApiEnv>()
    .route('/', signInRoutes(service))
    .route('/', humanCheckRoutes(service))
    .route('/', profileRoutes())
    .route('/', phoneGateRoutes())
    .route('/', securityRoutes(service))
    .route('/', contactChangeRoutes(service))
    .route('/', preferenceRoutes(service));
