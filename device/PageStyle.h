// How a page looks where it says nothing itself. A page is as wide as its view; one pixel of its own is one point of
// the design area, 640 across.
#pragma once

namespace device {

inline constexpr int pageFontSize = 26;

inline constexpr char pageStyle[] = R"css(
html, div, p, h1, h2, h3, h4, h5, h6, ul, ol, dl, dt, dd, center, pre, blockquote, nav, main, section, article, header,
footer, figure, figcaption, aside, details, summary, address, hr { display: block }
html { display: block !important; float: none !important }
head, style, link, base { display: none }

body { display: block; margin: 24px; color: #33291f; background-color: #fffdf7; line-height: 1.55 }
p, ul, ol, dl, table, pre, blockquote, figure { margin: 0.7em 0 }
h1, h2, h3, h4, h5, h6 { font-weight: bold; line-height: 1.35 }
h1 { font-size: 34px; margin: 0 0 0.6em 0; padding: 0 0 10px 0; border-bottom: 4px solid #a5232b; color: #7a151c }
h2 { font-size: 30px; margin: 1.1em 0 0.5em 0; padding: 6px 0 6px 16px; border-left: 8px solid #a5232b;
     background-color: #f6eddb }
h3 { font-size: 27px; margin: 1em 0 0.4em 0; color: #7a151c }
h4, h5, h6 { font-size: 26px; margin: 0.8em 0 0.3em 0 }

b, strong, th, summary, dt { font-weight: bold }
i, em { font-style: italic }
u { text-decoration: underline }
s, strike, del { text-decoration: line-through }
small { font-size: 21px }
big { font-size: 31px }
sub { vertical-align: sub; font-size: 18px }
sup { vertical-align: super; font-size: 18px }
mark { background-color: #ffe9a0 }
center { text-align: center }
pre { white-space: pre }
hr { margin: 24px 0; border-top: 2px solid #d8c8a8 }
blockquote { padding: 12px 20px; background-color: #f6eddb; border-left: 6px solid #d8c8a8 }

ul, ol { padding: 0 0 0 36px }
li { display: list-item; margin: 0.2em 0 }
ul { list-style-type: disc }
ol { list-style-type: decimal }
ul ul { list-style-type: circle; margin: 0 }
dd { margin: 0 0 0.6em 1em }

a { color: #1c5fa8; text-decoration: underline }
button, a.button { display: inline-block; margin: 8px 4px; padding: 12px 32px; border: 2px solid #7a151c;
                   border-radius: 12px; background-color: #a5232b; color: #fff8e8; font-weight: bold;
                   text-align: center; text-decoration: none }
a button { margin: 8px 4px }

br { display: inline-block }
img { display: inline-block; vertical-align: middle }
table { display: table; border-collapse: collapse; border-spacing: 0 }
caption { display: table-caption; text-align: center; padding: 6px }
thead, tbody, tfoot { display: table-row-group }
tr { display: table-row }
td, th { display: table-cell; padding: 10px 14px; border: 1px solid #cdbb98; vertical-align: middle }
th { background-color: #f6eddb; text-align: center }
)css";

} // namespace device
