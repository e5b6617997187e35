import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from '@/api/api';
import { runEach } from '@/lib/runEach';
import type { AppGenJob } from './workRecords';

/** Once an app is built, refetches the list of apps and dismisses the job. */
export function useFinishedJobs(jobs: readonly AppGenJob[] = []) {
  const client = useQueryClient();
  const dismissed = useRef(new Set<string>()).current;

  useEffect(() => {
    const finishedJobs = jobs.filter(({ status, job_id }) => status === 'done' && !dismissed.has(job_id));
    if (!finishedJobs.length) return;
    for (const { job_id } of finishedJobs) dismissed.add(job_id);
    void client.invalidateQueries({ queryKey: ['my-apps'] });
    void runEach(finishedJobs, ({ job_id }) => api.dismissAppGenJob(job_id)).then((refused) => {
      for (const { job_id } of refused) dismissed.delete(job_id);
      // If no job could be dismissed, a refetched list would contain the same jobs and start an endless loop.
      if (refused.length < finishedJobs.length) void client.invalidateQueries({ queryKey: ['app-gen-jobs'] });
    });
  }, [jobs, client, dismissed]);
}
