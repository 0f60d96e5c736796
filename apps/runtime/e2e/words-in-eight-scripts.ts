export interface Script {
  name: string;
  /** Ends with a punctuation mark that belongs after the last word, except in Thai. */
  message: string;
  choices: readonly [string, string];
  item: string;
}

/** A name, a message, two choices and an item in each of eight scripts. */
export const EIGHT_SCRIPTS: Readonly<Record<string, Script>> = {
  latin: {
    name: "Ếch Ổi",
    message: "Xin chào! Cậu có 3 quả táo, phải không?",
    choices: ["Đúng vậy!", "Không phải."],
    item: "Kiếm gỗ",
  },
  cyrillic: {
    name: "Йожик",
    message: "Привет! У тебя есть 3 яблока, правда?",
    choices: ["Да, есть!", "Нет."],
    item: "Ёлочный меч",
  },
  greek: {
    name: "Ήρωας",
    message: "Γεια σου! Έχεις 3 μήλα, έτσι δεν είναι;",
    choices: ["Ναι, έχω!", "Όχι."],
    item: "Ξύλινο σπαθί",
  },
  hebrew: {
    name: "דָּוִד",
    message: "שלום! יש לך 3 תפוחים (אדומים), נכון?",
    choices: ["כן, יש לי!", "לא."],
    item: "חרב עץ +1",
  },
  arabic: {
    name: "سَلْمى",
    message: "مرحبا! لديك 3 تفاحات (حمراء)، أليس كذلك؟",
    choices: ["نعم، لدي!", "لا."],
    item: "سيف خشبي +1",
  },
  thai: {
    name: "ฟื้น",
    message: "สวัสดี! เธอมีแอปเปิล 3 ผลใช่ไหม",
    choices: ["ใช่แล้ว!", "ไม่ใช่"],
    item: "ดาบไม้",
  },
  devanagari: {
    name: "र्हितिक",
    message: "नमस्ते! तुम्हारे पास 3 सेब हैं, है ना?",
    choices: ["हाँ, हैं!", "नहीं।"],
    item: "लकड़ी की तलवार",
  },
  japanese: {
    name: "勇者",
    message: "こんにちは！りんごを3個、持っていますよね？",
    choices: ["はい、あります！", "いいえ。"],
    item: "木の剣",
  },
};
