import "./standalone/first-requests";
import "./standalone/interpreted-schemas";
import { startStandaloneGame } from "./standalone/standalone-game";
import "./standalone/standalone.css";

void startStandaloneGame(document.querySelector<HTMLElement>("#game")!);
