export const replySamples: Readonly<Record<string, string>> = {
  'A guide': `Here is how I would approach it. The **short answer**: measure first, then change *one* thing at a time.

# A heading of the first size

## Steps, in order

1. Read the trace from the top, and note where the time goes.
2. Change one thing.
   - Keep the old code beside the new one.
   - Compare *both* with the same input.
3. Measure again: \`npm run bench\` prints a ratio, and [the notes](https://example.com/notes) say why.

### What the numbers say

| Run | Time | Change |
|---|---:|:---:|
| First | 120 ms | none |
| Second | 80 ms | cached rows |
| Third | 42 ms | one query instead of many, with an index on the date |

> Nothing is faster than work that is not done.
>
> A second paragraph of the same quote.

\`\`\`ts
function newest(rows: readonly Row[]): Row | undefined {
  // Rows come sorted: the last one is the newest.
  return rows.at(-1);
}
\`\`\`

---

See also www.example.com, next.js (a name, not an address) and ~~the old guide~~.`,

  中文: `先说结论：**“先测量，再修改”**的做法最稳妥。下面是具体步骤。

## 三个步骤

1. 打开性能面板，记录一次完整的操作。
2. 找出耗时最长的部分，只改这一处。
3. 再测一次，确认数字真的变小了。

| 方案 | 耗时 | 说明 |
|---|---:|---|
| 原始版本 | 120 毫秒 | 每次都重新计算 |
| 缓存版本 | 42 毫秒 | 只计算变化的部分，其余沿用上一次的结果 |

> 没有什么比不做的工作更快。

\`\`\`python
def newest(rows):
    # 数据已经排好顺序
    return rows[-1] if rows else None
\`\`\``,

  'Every construct': `###### The smallest heading

A paragraph with **bold**, *italic*, ***both***, ~~struck~~ and \`inline code\`, a [link](https://example.com) with [**bold** words](https://example.com/b), a bare address https://example.com/a/very/long/path/that/has/no/end/and/does/not/fit/on/one/line/of/a/phone.html, and \`a_long_name_in_code.that_can_not_break.anywhere()\`.
A single line break stays one, 10<sup>6</sup> is a million, and the area is $\\pi \\times r$. What stands alone gets a line of its own:

$$
\\frac{a + b}{2} \\leq \\sqrt{x^2 + 1}
$$

7. An ordered list that starts at seven

   with a second paragraph, and code that belongs to it:

   \`\`\`sh
   git add .
   git commit -m "“Quotes” stay as they are"
   \`\`\`

8. The next item
   1. A second level
      - A third level, with enough words in it that they have to go on in a second line on a phone
        - A fourth level
   2. Back on the second

- [x] A task that is done
- [ ] One that is not

> **A quote** with a list:
>
> - one
> - two
>
> > and a quote inside it, with \`code\`.

| Model | Price | Speed | Memory | Weight | Since | Notes |
|:--|--:|--:|:-:|--:|---|---|
| **Alpha** | $1,299 | 3.2 GHz | 16 GB | 1.2 kg | 2024 | The lightest, [reviewed here](https://example.com/alpha) |
| Beta | $899 | 2.8 GHz | 8 GB | 1.4 kg | 2023 | \`beta --safe\` starts it without add-ons |

    Code that only its indent marks
      keeps its blanks.

\`\`\`json
{ "one_line": "that is much longer than any screen is wide, so that the block has to scroll sideways to its end", "n": 1 }
\`\`\`

***

The end. 😀`,

  中英混排: `在 React Native 里，**“性能”**和 *体验* 同样重要。先用 \`useMemo\` 缓存结果，再看 [官方文档](https://example.com/docs)；不要一上来就重写全部代码（Rewrite 往往更慢）。

1. **测量**：打开 Profiler，记录 3 次滚动，取中位数——例如 16.7 ms/帧。
2. **定位**：耗时最长的是 \`renderItem\`？
   - 是：拆分组件，给它稳定的 \`key\`。
   - 否：检查 \`onScroll\` 里的 \`setState()\`。

> 提示：“过早优化是万恶之源。”——高德纳（Donald Knuth）

| 方法 method | 首次 first run | 之后 later | 适用场景 when to use |
|---|---:|---:|---|
| 虚拟列表 Virtual list | 120 ms | 8 ms | 超过 1,000 行的聊天记录 |
| 分页 Paging | 40 ms | 40 ms | 数据来自服务器时 |`,

  'As it was written': `甲方：[甲方]，乙方：[乙方]。[姓名] 先生/女士：请于 [日期] 前回复。

Here <b>this</b> is bold. Run it with --format json (c) 2026, f(*args) and 2*3*4 = 24.

It holds for [1, 100] and for x[3], see [the report][1], **bold with *more* in it**, \\( \\alpha \\le \\beta \\) and $x \\le 2$.

\\[ 2\\frac{1}{2} + \\sqrt{16} \\cdot 9 = x^2 \\]

مرحبا! هذه فقرة **بالعربية** مع كلمة React Native في وسطها، ورقم 42.

- البند الأول: \`npm test\`
- البند الثاني

> זהו ציטוט בעברית, עם English באמצע.

| الاسم | العدد |
|---|---|
| قارب | 3 |

1. English again, after it.

References:

[2]: https://example.com/two
[3]: https://example.com/three

[1]: https://example.com/report`,
};
