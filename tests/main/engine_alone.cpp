// Never run: that it links is the test.
int main() {}
