/*
 * Holds the sample texts: JSON, a long log, Markdown and a web page. They are put together once,
 * when the module loads, and stay the same afterwards. The Markdown refers to a seeded file by its
 * id, so that picture depends on the seeds of the files.
 */
import { seededFileId } from '../files/state';

/** With a number too large for JavaScript, and a duplicate key. */
export const station = `{"station":"Harbour north","serial":12345678901234567890,"height":3.10,
"sensors":[{"name":"wind","unit":"m/s"},{"name":"tide","unit":"m"}],"note":"first","note":"second"}`;

/**
 * One line a minute, about three and a half days in all; month 8 is September because Date.UTC
 * counts from 0. Every 97th line, beginning with the first, is a warning, and the tide swings
 * between 0.30 and 3.70.
 */
export const log = Array.from({ length: 5000 }, (_, index) => {
  const time = new Date(Date.UTC(2026, 8, 1) + index * 60_000).toISOString();
  return `${time} ${index % 97 === 0 ? 'WARN ' : 'INFO '} tide ${(2 + Math.sin(index / 118) * 1.7).toFixed(2)} m`;
}).join('\n');

/** Markdown files often contain HTML. */
export const note = `<!-- Written in spring -->
<h1 align="center">Before you sail</h1>

Ask the **harbour office**, then look at the sky. More at https://harbour.example.com and in "the handbook".
Print it with --format a5. (c) The harbour office

![The coast](duriv-image://kb/${seededFileId(4)})

| Wind | Sail |
|---|---|
| up to 4 | all |
| up to 6 | half |

- [x] Water
- [ ] Bread

> Whoever waits for good weather sees the coast.

\`\`\`js
const reef = wind > 5;
\`\`\`
`;

/**
 * The table is empty until the script fills it, so its rows show whether scripts run. The last
 * time wraps at midnight: Wednesday has place 2, and (22 + 2) % 24 gives 0:55.
 */
export const webPage = `<html><head><title>Tide table</title><style>
body { width: 1200px; margin: 0; font: 20px sans-serif; color: #10233f }
header { background: #184f95; color: white; padding: 40px } table { width: 100%; border-collapse: collapse }
td { padding: 16px; border-bottom: 1px solid #cfd8e3 }</style></head><body>
<header><h1>Tides of the week</h1><p>A page that is 1200 pixels wide</p></header>
<table id="tides"></table><p style="padding: 24px"><a href="https://harbour.example.com/tides">All tides of the year</a></p>
<script>
for (const [place, day] of ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday'].entries())
  document.getElementById('tides').insertRow().innerHTML =
    '<td>' + day + '<td>low ' + (4 + place) + ':10<td>high ' + (10 + place) + ':25<td>low ' + (16 + place) + ':40<td>high ' + (22 + place) % 24 + ':55';
</script></body></html>`;
