import { expect, it } from "vitest";
import { foldForSearch } from "./text-search";

it.each([
  ["İpek IŞIK ışık", "ipek isik isik"],
  ["Łucja Wróbel, Łódź", "lucja wrobel, lodz"],
  ["Nguyễn Văn Đức", "nguyen van duc"],
  ["Søren Weiß, Œuvre", "soren weiss, oeuvre"],
  ["Þóra, Ásgerður", "thora, asgerdur"],
  ["‘Gone,’ she said — “at 8–9 …”", "'gone,' she said - \"at 8-9 ...\""],
  ["„Ja‚“ 5\u00a0−\u202f3 half\u2011past, thunder\u00adstorm", '"ja\'" 5 - 3 half-past, thunderstorm'],
  ["أَحْمَد ئ", "احمد ي"],
  ["שָׁלוֹם בֵּית־סֵפֶר", "שלום בית־ספר"],
  ["ज़मीन क्या", "जमीन क्या"],
  ["ＨＰ回復 ｶﾞﾗｽ トブル", "hp回復 がらす とぶる".normalize("NFD")],
  ["ㄱ", "가".normalize("NFD").charAt(0)],
  ["がっこう", "がっこう".normalize("NFD")],
])("finds %s without its accents and marks", (name, plain) => {
  expect(foldForSearch(name)).toBe(plain);
  expect(foldForSearch(name.normalize("NFD"))).toBe(plain);
});
